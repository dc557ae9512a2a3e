using System.Text.Json;
using BackendPlatform.Client;
using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;

namespace Game.Drops;

/// <summary>The few slots for chests that were won. The backend keeps them, and decides when a chest can be opened.</summary>
public sealed class ChestInventory
{
    public const string chestSlotsKey = "ChestSlots";
    public const string dataSlotsKey = "Slots";
    public const int chestListSize = 4;

    /// <summary>A chest was asked for; the answer raises <see cref="onOpenChest"/> or <see cref="onOpenChestFailed"/>.</summary>
    public event Action? onBeginOpenChest;
    public event Action? onOpenChestFailed;

    /// <summary>Any slot has changed.</summary>
    public event Action? onRefreshed;

    /// <summary>The chest was opened and had these contents.</summary>
    public event Action<Chest?, OpenChestResultChestContents>? onOpenChest;

    public int chests => _chests.Length;
    public ChestInventoryChest[] chestsArray => _chests;
    public int chestCount => _chests.Count(static slot => slot.chest != null);
    public bool chestsFull => chestCount == chestListSize;
    public bool isUnlockingChest => Array.Exists(_chests, static slot => slot.state == ChestInventoryChestState.Unlocking);

    private readonly ChestInventoryChest[] _chests = new ChestInventoryChest[chestListSize];

    /// <summary>An empty slot if the index is out of range.</summary>
    public ChestInventoryChest GetChest(int index) => index >= 0 && index < _chests.Length ? _chests[index] : default;

    /// <summary>The first chest whose asset's name contains the text; an empty slot if there is none.</summary>
    public ChestInventoryChest GetChest(string name)
    {
        foreach (var slot in _chests)
            if (slot.chest != null && slot.chest.name.Contains(name, StringComparison.Ordinal))
                return slot;
        return default;
    }

    public void RefreshChests(IReadOnlyDictionary<string, string> playerData)
    {
        RefreshChests(playerData.GetValueOrDefault(chestSlotsKey));
        Events.Raise(onRefreshed);
    }

    /// <summary>Raises no event.</summary>
    public void RefreshChests(string? json)
    {
        var record = BackendClientAPI.DeserializeObject<Dictionary<string, List<Dictionary<string, JsonElement>>?>>(json);
        var slots = record?.GetValueOrDefault(dataSlotsKey) ?? [];
        for (int i = 0; i < _chests.Length; i++)
            _chests[i] = i < slots.Count ? ReadSlot(slots[i]) : default;
    }

    /// <summary>A chest was won in a match. Ignored for a slot that does not exist.</summary>
    public void OnChestDropped(Chest chest, TankTier tier, int slotIndex, bool locked)
    {
        if (slotIndex < 0 || slotIndex >= _chests.Length)
            return;
        _chests[slotIndex] = new(chest, tier, locked ? DateTime.MinValue : UtcClock.now);
        Events.Raise(onRefreshed);
    }

    public void OnChestUnlocked(UnlockChestResult result)
    {
        if (result.error)
            return;
        RefreshChests(result.chestSlotsJson);
        Events.Raise(onRefreshed);
    }

    public void OnChestOpened(OpenChestResult result)
    {
        if (result.error)
            return;
        var opened = GetChest(result.chestIndex).chest;
        RefreshChests(result.chestSlotsJson);
        Events.Raise(onOpenChest, opened, result.contents!);
        Events.Raise(onRefreshed);
    }

    internal void BeginOpenChest() => Events.Raise(onBeginOpenChest);

    internal void FailOpenChest() => Events.Raise(onOpenChestFailed);

    private static ChestInventoryChest ReadSlot(Dictionary<string, JsonElement>? slot)
    {
        if (slot == null)
            return default;
        var chest = Chest.Get(slot.GetText("Chest"), out var tier);
        return new(chest, tier, BackendTime.Read(slot.GetText("OpenAtTime")));
    }
}
