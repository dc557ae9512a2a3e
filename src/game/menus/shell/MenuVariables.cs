using UIDesigner;

namespace Game;

/// <summary>The variables of the asset MenuVariables that code uses.</summary>
public static class MenuVariables
{
    public static readonly VariableName<BoolVariable> inGame = new("inGame");
    public static readonly VariableName<BoolVariable> tabsVisible = new("tabsVisible");
    public static readonly VariableName<BoolVariable> topBarVisible = new("topBarVisible");
    public static readonly VariableName<IntVariable> selectedTab = new("selectedTab");
}
