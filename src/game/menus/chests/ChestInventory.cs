using Game.Drops;

namespace Game.UI;

/// <summary>The row of chests that were won.</summary>
public sealed class ChestInventory : Component
{
    /// <summary>One for each slot, in order.</summary>
    public ChestInventoryChest[] chests = [];
    public SelectedChestPopup selectedChestPopup = null!;

    protected override void OnUpdate()
    {
        for (int i = 0; i < chests.Length; i++)
            chests[i].UpdateChest(Hub.chestInventory.GetChest(i));
    }

    /// <summary>Called by the slots. Opens a chest that is ready, and asks about any other.</summary>
    public void OnChestSelected(int index)
    {
        var slot = Hub.chestInventory.GetChest(index);
        if (slot.chest == null || Hub.requestingUnlockChest || ChestOpenMenu.openingChest)
            return;
        if (slot.state == ChestInventoryChestState.Unlocked)
            Hub.OpenChest(index, useGems: false);
        else
            selectedChestPopup.Show(chests[index].transform.position, index);
    }
}
