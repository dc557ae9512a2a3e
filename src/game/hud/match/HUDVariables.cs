using UIDesigner;

namespace Game;

/// <summary>The variables of the asset HUDVariables that code uses.</summary>
public static class HUDVariables
{
    public static readonly VariableName<BoolVariable> tankSpawned = new("tankSpawned");
    public static readonly VariableName<IntVariable> usingEmojiIndex = new("usingEmojiIndex");
}
