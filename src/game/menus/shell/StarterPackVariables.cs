using Social;
using UIDesigner;

namespace Game;

/// <summary>The variables of <see cref="MenuVariables.starterPack"/>.</summary>
public static class StarterPackRecord
{
    public static readonly VariableName<BoolVariable> available = new("available");
    public static readonly VariableName<IntVariable> tierIndex = new("tierIndex");
    public static readonly VariableName<IntVariable> gems = new("gems");
    public static readonly VariableName<StringVariable> price = new("price");
    public static readonly VariableName<CustomObjectListVariable> tanks = new("tanks");
}

/// <summary>A tank of the pack.</summary>
public static class StarterPackTankRecord
{
    public static readonly VariableName<IntVariable> count = new("count");
    public static readonly VariableName<IntVariable> rarity = new("rarity");
    public static readonly VariableName<SpriteVariable> icon = new("icon");
}

/// <summary>Shows the starter pack of the player's tier in MenuVariables, and decides when to offer it.</summary>
internal static class StarterPackVariables
{
    /// <summary>Nobody is offered anything in the first three minutes after a login.</summary>
    private const double showDelay = 180;

    private readonly record struct StarterPackTank(Settings.Tank tank, int count);

    private static readonly List<StarterPackTank> _tanks = [];
    private static VariableCollection _variables = null!;
    private static double _loginTime;
    private static bool _shown;

    private static TankTier tier => Hub.tierCostCollection.GetCurrentTier(Hub.playerProgress.tierXP);
    private static StoreItemStarterPack? pack => Hub.store.starterPacks.GetValueOrDefault(tier)?.FirstOrDefault();
    private static CustomObject? record => _variables.customObjectVariables[MenuVariables.starterPack]?.value;

    public static void Initialize(VariableCollection variables, EventList? events)
    {
        _variables = variables;
        Hub.playerProgress.onRefreshed += RefreshStarterPack;
        Hub.store.onStarterPacksRefreshed += RefreshStarterPack;
        Hub.store.onBeginPurchaseStoreItemStarterPack += OnBeginPurchaseStarterPack;
        Hub.store.onPurchaseStoreItemStarterPackFailed += OnPurchaseStarterPackFailed;
        Hub.store.onPurchaseStoreItemStarterPack += static _ => _variables.Set(MenuVariables.startPackPopupVisible, false);
        SocialUser.localUser.onLogInSuccess += OnLoggedIn;
        events.Handle(MenuEvents.purchaseStarterPack, static () => Hub.PurchaseStarterPack(0));
    }

    /// <summary>Opens the offer, at most once a login. False if it stays closed.</summary>
    public static bool CheckShow()
    {
        if (_shown || Time.time - _loginTime < showDelay || pack is not { available: true })
            return false;
        _shown = true;
        _variables.Set(MenuVariables.startPackPopupVisible, true);
        return true;
    }

    private static void OnLoggedIn()
    {
        _loginTime = Time.time;
        _shown = false;
    }

    private static void OnBeginPurchaseStarterPack() => record?.Set(StarterPackRecord.available, false);

    private static void OnPurchaseStarterPackFailed() => RefreshStarterPack();

    private static void RefreshStarterPack()
    {
        if (record is not { } shown)
            return;
        _tanks.Clear();
        if (pack is { } offered)
            foreach (var tank in Settings.Tank.tiers[(int)tier].tankList)
                if (offered[tank.rarity] > 0)
                    _tanks.Add(new(tank, offered[tank.rarity]));
        shown.Set(StarterPackRecord.available, pack?.available ?? false);
        shown.Set(StarterPackRecord.tierIndex, pack == null ? 0 : (int)tier + 1);
        shown.Set(StarterPackRecord.gems, pack?.gems ?? 0);
        shown.Set(StarterPackRecord.price, pack?.priceString ?? "");
        shown.UpdateList(StarterPackRecord.tanks, _tanks, WriteTank);
    }

    private static void WriteTank(StarterPackTank item, CustomObject row)
    {
        row.Set(StarterPackTankRecord.count, item.count);
        row.Set(StarterPackTankRecord.rarity, (int)item.tank.rarity);
        row.Set(StarterPackTankRecord.icon, item.tank.tankImage);
    }
}
