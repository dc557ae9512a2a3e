namespace Game;

/// <summary>The events of the asset MenuEvents, by which the menu's screens ask for something.</summary>
internal static class MenuEvents
{
    public const string listName = "MenuEvents";
    public const string openStarChest = "openStarChest";
    public const string openVIPChest = "openVIPChest";
    public const string giveFeedback = "giveFeedback";
    public const string helpWebpage = "helpWebpage";
    public const string restorePurchases = "restorePurchases";
    public const string purchaseStarterPack = "purchaseStarterPack";
}
