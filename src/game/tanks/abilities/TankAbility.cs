namespace Game;

/// <summary>A tank's special ability. It is charged with resources and then lasts for a while.</summary>
public sealed class TankAbility : RecycleableBehaviour<TankAbility>, ILocalizedObject
{
    /// <summary>Resources spent by one use.</summary>
    public int cost;

    /// <summary>In seconds. At 0 or less the ability ends at once.</summary>
    public float duration;
    public Sprite? icon;
    public string displayName = "";
    public string description = "";

    public string localizedDescription => TermKeys.Translate(descriptionKey, description);

    private string descriptionKey => sceneObject.name + "_Description";

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(sceneObject, terms, descriptionKey, description);
}
