using Social;

namespace Tests.Account;

/// <summary>All that a player can do between matches. Runs inside a peer.</summary>
public static class AccountOperations
{
    private static readonly (string name, Action<int> run)[] _operations =
    [
        ("take the first tank", static _ => Hub.GrantTutorialTank(static _ => { })),
        ("take a tutorial chest", static _ => Hub.GiveTutorialChest(null)),
        ("start a timer", static slot => Hub.UnlockChest(slot % 5)),
        ("open a chest", static slot => Hub.OpenChest(slot % 5, useGems: false)),
        ("open a chest for gems", static slot => Hub.OpenChest(slot % 5, useGems: true)),
        ("upgrade a tank", static tank => Hub.UpgradeTank(Hub.progressionCollection[Game.Settings.Tank.tanks[tank % 9]], null)),
        ("open a free chest", static _ => Hub.OpenFreeChest()),
        ("open the star chest", static _ => Hub.OpenStarChest()),
        ("ask for the coin chest", static _ => Hub.RefreshCoinChestAvailable()),
        ("open the coin chest", static _ => Hub.OpenCoinChest()),
        ("open the VIP chest", static _ => Hub.OpenVIPChest()),
        ("open the capsules", static twice => Hub.OpenEngrams(doublePickups: twice % 2 == 1)),
        ("buy coins", static item => Hub.PurchaseCoinStoreItem(item % 4)),
        ("buy a tank", static offer => Hub.PurchaseTankStoreItem(offer % 7)),
        ("take gems", static item => Hub.PurchaseGemStoreItem(item % 4)),
        ("subscribe", static _ => Hub.PurchaseSubscription(0)),
        ("take a starter pack", static pack => Hub.PurchaseStarterPack(pack % 2)),
        ("refresh the inventory", static _ => SocialUser.localUser.RefreshInventory()),
        ("refresh the friends", static _ => SocialUser.localUser.RefreshFriendsList()),
    ];

    public static int count => _operations.Length;

    public static void Do(int operation, int argument) => _operations[operation].run(argument);

    public static void Do(string name, int argument = 0) => Array.Find(_operations, operation => operation.name == name).run(argument);
}
