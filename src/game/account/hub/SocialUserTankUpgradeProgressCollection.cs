using BackendPlatform.ClientModels;
using Game.Drops;
using Social;

namespace Game;

/// <summary>
/// All that the local player owns and can buy between matches, as the backend last told it. Each change is asked of the backend
/// here, and its answer applied. On a game server it stays empty.
/// </summary>
public static partial class SocialUserTankUpgradeProgressCollection
{
    /// <summary>The player wanted something that costs more coins than there are.</summary>
    public static event Action? onCoinPurchaseAttempted;

    /// <summary>The player wanted something that costs more gems than there are.</summary>
    public static event Action? onGemPurchaseAttempted;

    public static TankUpgradeProgressCollection progressionCollection { get; }
    public static UpgradeCostCollection upgradeCostCollection { get; }
    public static TierCostCollection tierCostCollection { get; }
    public static ChestInventory chestInventory { get; }
    public static DailyChests dailyChests { get; }
    public static EngramInventory engramInventory { get; }
    public static PlayerProgress playerProgress { get; }
    public static Store store { get; }
    public static EmojiInventory emojis { get; }

    /// <summary>Null before a login. The player can look for a match once they are set.</summary>
    public static MatchmakingSettings? matchmakingSettings { get; private set; }

    /// <summary>The timer of a chest is being started.</summary>
    public static bool requestingUnlockChest { get; private set; }

    /// <summary>The purchasing service is asking the player.</summary>
    public static bool makingPurchase { get; private set; }

    private static SocialUserLocal user => SocialUser.localUser;
    private static TankTier currentTier => tierCostCollection.GetCurrentTier(playerProgress.tierXP);

    /// <summary>Runs on first use. The parts read each other, so their order matters.</summary>
    static SocialUserTankUpgradeProgressCollection()
    {
        user.onInventoryRefreshed += OnSocialUserInventoryRefreshed;
        user.onPlayerDataRefreshed += OnSocialUserPlayerDataRefreshed;
        user.onLogInSuccess += OnSocialUserLoginSuccess;
        user.onReset += OnSocialUserReset;
        progressionCollection = new();
        upgradeCostCollection = new();
        tierCostCollection = new();
        chestInventory = new();
        dailyChests = new();
        engramInventory = new();
        playerProgress = new();
        store = new();
        emojis = new();
        store.onGemStoreItemsRefreshed += CreateIAPStore;
        store.onSubscriptionsRefreshed += CreateIAPStore;
        store.onStarterPacksRefreshed += CreateIAPStore;
        InitializeVariables();
        var listener = new SceneObject("_socialUsertankUpgradeProgressCollectionSceneListener");
        Scenes.Keep(listener);
        listener.AddComponent<SocialUserTankUpgradeProgressSceneListener>();
    }

    /// <summary>Makes sure that the collection listens to logins.</summary>
    public static void Initialize() { }

    /// <summary>Selects a tank that the player owns, unless the selected one is. Without any, none stays selected.</summary>
    public static void SelectDefaultTank()
    {
        if (Settings.Tank.selectedSettings is { } selected && progressionCollection[selected].owned)
            return;
        if (Array.Find(Settings.Tank.tanks, static tank => progressionCollection[tank].owned) is { } owned)
            Settings.Tank.selectedSettings = owned;
        else
            Settings.Tank.ForgetSelection();
    }

    /// <summary>Nothing to do: the backend keeps all that was bought.</summary>
    public static void RestorePurchases() { }

    private static void InitializeVariables()
    {
        RefreshCosts();
        progressionCollection.RefreshProgress(user.inventoryItems, user.currencies);
        RefreshPlayerData();
        emojis.RefreshInventory(user.inventoryItems);
        store.RefreshCurrencyStores();
        store.RefreshTankStore();
        dailyChests.Refresh(user.titleData, user.playerData, currentTier);
        if (user.loggedIn)
            RefreshMatchmakingSettings();
    }

    private static void OnSocialUserLoginSuccess()
    {
        RefreshCosts();
        RefreshPlayerData();
        progressionCollection.RefreshAvailableUpgrades(); // the costs are new; the tanks follow with the inventory
        dailyChests.Refresh(user.titleData, user.playerData, currentTier);
        RefreshMatchmakingSettings();
        store.RefreshCurrencyStores();
        store.RefreshTankStore();
    }

    private static void OnSocialUserInventoryRefreshed()
    {
        progressionCollection.RefreshProgress(user.inventoryItems, user.currencies);
        emojis.RefreshInventory(user.inventoryItems);
        store.OnInventoryRefreshed(user.inventoryItems);
        SelectDefaultTank();
    }

    private static void OnSocialUserPlayerDataRefreshed()
    {
        RefreshPlayerData();
        dailyChests.Refresh(user.titleData, user.playerData, currentTier);
    }

    private static void OnSocialUserReset()
    {
        requestingUnlockChest = false;
        makingPurchase = false;
        dailyChests.Reset();
        store.Reset();
        InitializeVariables();
    }

    private static void RefreshCosts()
    {
        upgradeCostCollection.UpdateCosts(user.titleData);
        tierCostCollection.UpdateCosts(user.titleData);
    }

    private static void RefreshPlayerData()
    {
        chestInventory.RefreshChests(user.playerData);
        engramInventory.RefreshEngrams(user.playerData);
        playerProgress.RefreshProgress(user.playerData);
        store.RefreshPackWaits(user.playerData);
    }

    private static void RefreshMatchmakingSettings() =>
        matchmakingSettings = MatchmakingSettings.Read(user.titleData) ?? matchmakingSettings;

    /// <summary>Gives the collection, which is no component, its call each frame.</summary>
    public class SceneListener : Component
    {
        protected override void OnUpdate()
        {
            store.RefreshTankStoreWhenDue();
            dailyChests.RefreshWhenCycleEnds();
        }
    }
}

public sealed class SocialUserTankUpgradeProgressSceneListener : SocialUserTankUpgradeProgressCollection.SceneListener;
