namespace Engine;

/// <summary>One of the 32 layers: its name for sheets, and what its triggers notice.</summary>
public sealed class Layer : Asset
{
    public int number;
    /// <summary>The layers whose colliders a trigger on this one notices.</summary>
    public Layer[] meets = [];
}
