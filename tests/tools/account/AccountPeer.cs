using System.Globalization;
using BackendPlatform.Client;
using Game;
using Game.Drops;
using Social;

namespace Tests.Account;

/// <summary>What runs inside a peer: the player's actions, and the account as the game shows it.</summary>
public static class AccountPeer
{
    /// <summary>How many operations have begun and not ended, by the events that menus listen to.</summary>
    private static int _open;
    private static bool _started;

    /// <summary>What the player answers to every question of a service; null to refuse.</summary>
    public static string? answer = "Ada";
    public static string? lastQuestion;
    public static string? copiedText;
    public static string? openedLink;
    public static SocialUserFriend? rememberedFriend;

    /// <summary>The steps that a start of the game takes, without its screens.</summary>
    /// <param name="profile">The profile's folder; null to store nothing.</param>
    public static void Start(Action<string, string?, string, Action<bool, string>> send, string deviceId, string? profile)
    {
        if (profile != null)
            StoredSettings.Open(profile);
        if (_started)
            SocialUser.localUser.Reset(); // what the last test has left
        else
            Assert.That(Resources.Open(ContentFolder.path, typeof(Startup).Assembly), Is.Empty);
        StoredSettings.Set("DeviceSecret", deviceId);
        BackendClientAPI.connection = new DirectConnection(send);
        answer = "Ada";
        if (!_started)
            UseServices();
        _started = true;
    }

    public static void UseServices()
    {
        PurchasingService.current = new FreePurchases(Answer);
        SignInService.current = new KeyFileSignIn(Answer);
        CountOperations();
    }

    public static void LogIn() => SocialUser.localUser.DeviceLogIn();

    public static void LogInAnew()
    {
        SocialUser.localUser.Reset();
        LogIn();
    }

    public static int GetOpenOperations() => _open;

    /// <summary>All that the player owns, in words.</summary>
    public static string Describe()
    {
        var progression = Hub.progressionCollection;
        var tanks = Game
            .Settings.Tank.tanks.Select(tank => progression[tank])
            .Where(static progress => progress.owned)
            .Select(static progress => $"{progress.tank.name} {progress.collectionCount}/{progress.upgradeLevel}");
        var daily = Hub.dailyChests;
        return string.Join(
            "\n",
            $"coins {progression.coins}, gems {progression.gems}, upgrades {progression.availableUpgrades}",
            $"tanks {string.Join(", ", tanks)}",
            $"items {string.Join(", ", SocialUser.localUser.inventoryItems.Select(static item => item.itemId).Order())}",
            $"experience {Hub.playerProgress.tierXP}, tutorial {Hub.playerProgress.tutorialIndex}",
            $"slots {string.Join(", ", Hub.chestInventory.chestsArray.Select(DescribeSlot))}",
            $"engrams {string.Join(", ", Enumerable.Range(0, Hub.engramInventory.engrams).Select(static i => Hub.engramInventory.GetEngram(i)!.name))}",
            $"free {string.Join(", ", daily.freeChests.Select(DescribeDaily))}",
            $"star {DescribeDaily(daily.starChest)}, {daily.stars} stars",
            $"VIP {Write(daily.vipChestAvailableTime)}",
            $"offers {string.Join(", ", Hub.store.tankStoreItems.Select(static offer => $"{offer.tank.name} {offer.count} {offer.cost} {offer.available}"))}"
        );
    }

    private static string DescribeSlot(ChestInventoryChest slot) =>
        slot.chest == null ? "-"
        : slot.state == ChestInventoryChestState.Unlocking ? $"{slot.chest.name} {slot.tier} {Write(slot.unlockTime)}"
        : $"{slot.chest.name} {slot.tier} {slot.state}";

    private static string DescribeDaily(DailyChest chest) =>
        $"{chest.chest!.name} {chest.tier} {Write(chest.availableTime)} {chest.opened}";

    private static string Write(DateTime time) => time.ToString("s", CultureInfo.InvariantCulture);

    private static void CountOperations()
    {
        Hub.chestInventory.onBeginOpenChest += Begin;
        Hub.chestInventory.onOpenChestFailed += End;
        Hub.chestInventory.onOpenChest += static (_, _) => End();
        Hub.dailyChests.onBeginOpenChest += Begin;
        Hub.dailyChests.onOpenChestFailed += End;
        Hub.dailyChests.onOpenChest += static (_, _) => End();
        Hub.engramInventory.onBeginOpenEngrams += Begin;
        Hub.engramInventory.onOpenEngramsFailed += End;
        Hub.engramInventory.onOpenEngrams += static _ => End();
        Hub.store.onBeginPurchaseStoreItemTank += Begin;
        Hub.store.onPurchaseStoreItemTankFailed += End;
        Hub.store.onPurchaseStoreItemTank += static _ => End();
        Hub.store.onBeginPurchaseStoreItemCurrency += Begin;
        Hub.store.onPurchaseStoreItemCurrencyFailed += End;
        Hub.store.onPurchaseStoreItemCurrency += static _ => End();
        Hub.store.onBeginPurchaseStoreItemStarterPack += Begin;
        Hub.store.onPurchaseStoreItemStarterPackFailed += End;
        Hub.store.onPurchaseStoreItemStarterPack += static _ => End();
    }

    private static void Answer(ServiceQuestion question, Action<string?> onAnswered)
    {
        lastQuestion = question.text;
        onAnswered(answer);
    }

    /// <summary>The popup that asks about friendships, as the last one opened.</summary>
    public static TestFriendRequestPopup popup { get; private set; } = null!;
    public static string popupText => popup.descriptionText.text;

    /// <summary>The first of its type in the open scenes.</summary>
    public static T Find<T>()
        where T : Component
    {
        var found = new List<T>();
        Scenes.FindAll(found, inactive: true);
        return found[0];
    }

    public static void OpenPopup()
    {
        var screen = new SceneObject("Screen");
        screen.AddComponent<Canvas>();
        popup = SceneObject.Copy(Resources.Load<TestFriendRequestPopup>("menus/FriendRequest")!, screen.transform);
    }

    /// <summary>The bytes that so many frames allocate while nothing happens.</summary>
    public static long MeasureFrames(int count)
    {
        Frame.Run(0.01);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < count; i++)
            Frame.Run(0.01);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private static void Begin() => _open++;

    private static void End() => _open--;

    public sealed class Clipboard : IDesktop
    {
        public void CopyText(string text) => copiedText = text;

        public string PasteText() => copiedText ?? "";

        public void OpenLink(Uri link) => openedLink = link.OriginalString;
    }
}
