namespace Game;

/// <summary>The one special thing that a tank can do, once it has gathered enough.</summary>
public sealed class TankAbility : RecycleableBehaviour<TankAbility>, ILocalizedObject
{
    /// <summary>Resources for one use.</summary>
    public int cost;

    /// <summary>Seconds; 0 or less is over at once.</summary>
    public float duration;
    public Sprite? icon;
    public string displayName = "";
    public string description = "";

    public string localizedDescription => TermKeys.Translate(descriptionKey, description);

    private string descriptionKey => sceneObject.name + "_Description";

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(sceneObject, terms, descriptionKey, description);
}
