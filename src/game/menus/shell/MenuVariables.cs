using UIDesigner;

namespace Game;

/// <summary>The variables of the asset MenuVariables that code uses.</summary>
public static class MenuVariables
{
    public static readonly VariableName<BoolVariable> inGame = new("inGame");
    public static readonly VariableName<BoolVariable> tabsVisible = new("tabsVisible");
    public static readonly VariableName<BoolVariable> topBarVisible = new("topBarVisible");
    public static readonly VariableName<IntVariable> selectedTab = new("selectedTab");

    public static readonly VariableName<IntVariable> coins = new("coins");
    public static readonly VariableName<IntVariable> gems = new("gems");
    public static readonly VariableName<BoolVariable> allowRestorePurchases = new("allowRestorePurchases");

    public static readonly VariableName<DateTimeVariable> chestUnlockTime = new("chestUnlockTime");
    public static readonly VariableName<CustomObjectListVariable> chests = new("chests");
    public static readonly VariableName<CustomObjectVariable> starChest = new("starChest");
    public static readonly VariableName<DateTimeVariable> nextVIPChestTime = new("nextVIPChestTime");
    public static readonly VariableName<BoolVariable> vipPopupVisible = new("vipPopupVisible");
    public static readonly VariableName<IntVariable> openingChestIndex = new("openingChestIndex");
    public static readonly VariableName<IntVariable> unlockingChestIndex = new("unlockingChestIndex");
    public static readonly VariableName<IntVariable> unlockingInstantChestIndex = new("unlockingInstantChestIndex");

    public static readonly VariableName<CustomObjectVariable> starterPack = new("starterPack");
    public static readonly VariableName<BoolVariable> startPackPopupVisible = new("startPackPopupVisible");

    public static readonly VariableName<StringListVariable> regionNames = new("regionNames");
    public static readonly VariableName<BoolVariable> customMatchmakingEnabled = new("customMatchmakingEnabled");
    public static readonly VariableName<IntVariable> selectedRegion = new("selectedRegion");
    public static readonly VariableName<BoolVariable> viewingAvailableGames = new("viewingAvailableGames");
    public static readonly VariableName<BoolVariable> gamesRefreshing = new("gamesRefreshing");
    public static readonly VariableName<BoolVariable> gamesUnknown = new("gamesUnknown");
    public static readonly VariableName<CustomObjectListVariable> games = new("games");
    public static readonly VariableName<IntVariable> joiningGame = new("joiningGame");
}
