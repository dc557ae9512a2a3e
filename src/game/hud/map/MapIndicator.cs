namespace Game.UI;

/// <summary>A control point or a teammate on the map.</summary>
public sealed class MapIndicator : Component
{
    /// <summary>The name of either. A small map has none.</summary>
    public Text? controlPointNameText;

    public void UpdateName(string controlPointName)
    {
        if (controlPointNameText != null)
            controlPointNameText.text = controlPointName;
    }
}
