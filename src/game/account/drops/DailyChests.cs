using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>
/// Chests that come by the clock: a cycle of free ones, the star chest, the coin chest and the VIP chest. The backend decides what can
/// be opened; this shows it.
/// </summary>
public sealed class DailyChests
{
    public const string coinChestName = "CoinChest";
    public const string vipChestName = "VIPChest";

    public event Action? onRefreshed;

    /// <summary>A chest was asked for; the answer raises <see cref="onOpenChest"/> or <see cref="onOpenChestFailed"/>.</summary>
    public event Action? onBeginOpenChest;
    public event Action? onOpenChestFailed;

    /// <summary>The chest was opened and had these contents.</summary>
    public event Action<Drops.Chest?, OpenChestResultChestContents>? onOpenChest;

    /// <summary>In the order in which they open. Only the next one has a time.</summary>
    public DailyChest[] freeChests { get; private set; } = [];
    public float freeChestsRefreshInterval => _freeChestsRules.refreshInterval;
    public float freeChestsSpacing => _freeChestsRules.spacing;

    /// <summary>Its time has nothing to do with the stars, which it needs as well.</summary>
    public DailyChest starChest { get; private set; }
    public float starChestRefreshInterval => _starChestRules.refreshInterval;
    public int starChestRequiredStars => _starChestRules.requiredStars;

    /// <summary>Collected towards the next star chest.</summary>
    public int stars { get; private set; }
    public bool coinChestAvailable { get; private set; }
    public DateTime vipChestAvailableTime { get; private set; }
    public bool vipChestAvailable => UtcClock.now >= vipChestAvailableTime;

    private FreeChestsRules _freeChestsRules = new([], 0, 0);
    private StarChestRules _starChestRules = new("", 0, 0);
    private DateTime _firstFreeChestOpenedTime;
    private DateTime _lastFreeChestOpenedTime;
    private int _openedFreeChests;
    private DateTime _lastStarChestOpenedTime;
    private TankTier _tier;

    /// <summary>The free chests are shown as those of a new cycle.</summary>
    private bool _showsNewCycle;

    public void Refresh(IReadOnlyDictionary<string, string> titleData, IReadOnlyDictionary<string, string> playerData, TankTier tier)
    {
        _freeChestsRules = FreeChestsRules.Read(titleData) ?? _freeChestsRules;
        _starChestRules = StarChestRules.Read(titleData) ?? _starChestRules;
        ReadFreeChests(playerData.GetValueOrDefault("FreeChests"));
        ReadStarChest(playerData.GetValueOrDefault("StarChest"));
        vipChestAvailableTime = ReadTime(ReadNumbers(playerData.GetValueOrDefault("VIPChest")), "NextAvailable", DateTime.MinValue);
        OnTierChanged(tier);
    }

    public void OnTierChanged(TankTier tier)
    {
        RefreshChests(tier);
        Events.Raise(onRefreshed);
    }

    /// <summary>
    /// Shows the next cycle of free chests when the last one is over, and that one again if only the clock was ahead. Called each frame.
    /// </summary>
    public void RefreshWhenCycleEnds()
    {
        if (freeChests.Length > 0 && IsCycleOver() != _showsNewCycle)
            OnTierChanged(_tier);
    }

    public void OnFreeChestOpened(OpenFreeChestResult result, TankTier tier)
    {
        ReadFreeChests(result.freeChestsJson);
        OnTierChanged(tier);
        int index = Math.Min(_openedFreeChests, freeChests.Length) - 1;
        Events.Raise(onOpenChest, index >= 0 ? freeChests[index].chest : null, result.contents!);
    }

    public void OnStarChestOpened(OpenStarChestResult result, TankTier tier)
    {
        ReadStarChest(result.starChestJson);
        OnTierChanged(tier);
        Events.Raise(onOpenChest, starChest.chest, result.contents!);
    }

    public void OnCoinChestOpened(OpenCoinChestResult result)
    {
        coinChestAvailable = result.available;
        Events.Raise(onOpenChest, Drops.Chest.Get(coinChestName), result.contents!);
    }

    public void OnVIPChestOpened(OpenVIPChestResult result)
    {
        vipChestAvailableTime = result.nextChestTime;
        Events.Raise(onRefreshed);
        Events.Raise(onOpenChest, Drops.Chest.Get(vipChestName), result.contents!);
    }

    public void RefreshCoinChestAvailable(bool available) => coinChestAvailable = available;

    public void SetStars(int newStars)
    {
        stars = newStars;
        Events.Raise(onRefreshed);
    }

    /// <summary>The account was left: the next one has opened nothing yet.</summary>
    internal void Reset()
    {
        _firstFreeChestOpenedTime = default;
        _lastFreeChestOpenedTime = default;
        _openedFreeChests = 0;
        _lastStarChestOpenedTime = default;
        stars = 0;
        coinChestAvailable = false;
    }

    internal void BeginOpenChest() => Events.Raise(onBeginOpenChest);

    internal void FailOpenChest() => Events.Raise(onOpenChestFailed);

    // What the player has opened. A member that is missing keeps its value.

    private void ReadFreeChests(string? json)
    {
        var numbers = ReadNumbers(json);
        _firstFreeChestOpenedTime = ReadTime(numbers, "firstChestOpenedTime", _firstFreeChestOpenedTime);
        _lastFreeChestOpenedTime = ReadTime(numbers, "lastChestOpenedTime", _lastFreeChestOpenedTime);
        _openedFreeChests = (int)numbers.GetValueOrDefault("openedChests", _openedFreeChests);
    }

    private void ReadStarChest(string? json)
    {
        var numbers = ReadNumbers(json);
        _lastStarChestOpenedTime = ReadTime(numbers, "lastStarChestOpenedTime", _lastStarChestOpenedTime);
        stars = (int)numbers.GetValueOrDefault("stars", stars);
    }

    private static Dictionary<string, long> ReadNumbers(string? json) =>
        BackendClientAPI.DeserializeObject<Dictionary<string, long>>(json) ?? [];

    private static DateTime ReadTime(Dictionary<string, long> numbers, string name, DateTime fallback) =>
        numbers.TryGetValue(name, out long milliseconds) ? BackendTime.FromMilliseconds(milliseconds) : fallback;

    // Which chest comes when.

    private void RefreshChests(TankTier tier)
    {
        _tier = tier;
        _showsNewCycle = IsCycleOver();
        int opened = _showsNewCycle ? 0 : _openedFreeChests;
        var previous = _showsNewCycle ? _firstFreeChestOpenedTime : _lastFreeChestOpenedTime;
        freeChests = new DailyChest[_freeChestsRules.names.Count];
        for (int i = 0; i < freeChests.Length; i++)
        {
            var time = i == opened ? previous.AddHours(freeChestsSpacing) : DateTime.MinValue;
            freeChests[i] = new(GetChest(_freeChestsRules.names[i], tier), tier, time, opened: i < opened);
        }
        var starChestTime = _lastStarChestOpenedTime.AddHours(starChestRefreshInterval);
        starChest = new(GetChest(_starChestRules.name, tier), tier, starChestTime, opened: false);
    }

    private bool IsCycleOver() => (UtcClock.now - _firstFreeChestOpenedTime).TotalHours > freeChestsRefreshInterval;

    /// <param name="name">Already ends with what separates it from the tier.</param>
    private static Drops.Chest? GetChest(string name, TankTier tier) => Drops.Chest.Get(name + tier);
}
