/*
 * Feeds made-up drops and results into the same inventories and progression that the menus read.
 * OnStart takes one of two ways: with a chest set, a routine drops it, begins opening and answers
 * after waitTime; without one, the engrams are dropped and opened through the menu, and
 * AnswerEngrams replies when onBeginOpenEngrams is raised.
 */
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>Opens a chest and capsules without a backend, to look at the screens: skirmora gallery ChestTest.</summary>
public sealed class TestOpenings : Component
{
    public Drops.Chest? chest;
    public int coins;
    public int gems;
    public Settings.Tank[] tanks = [];

    /// <summary>They are always doubled, whatever the player answers.</summary>
    public Engram[] engrams = [];
    public float waitTime = 0.3f;

    protected override void OnCreate() => Hub.engramInventory.onBeginOpenEngrams += AnswerEngrams;

    protected override void OnRemove() => Hub.engramInventory.onBeginOpenEngrams -= AnswerEngrams;

    protected override void OnStart()
    {
        if (chest != null)
            StartRoutine(OpenChest());
        else
            OpenEngrams();
    }

    private Steps OpenChest()
    {
        Hub.OnChestDropped(chest!, TankTier.Tier0, slotIndex: 0, locked: false);
        Hub.chestInventory.BeginOpenChest();
        yield return Wait.Seconds(waitTime);
        var contents = new OpenChestResultChestContents { coins = coins, gems = gems };
        // Earlier tanks come in larger amounts: three tanks give 3, 2 and 1 copies.
        for (int i = 0; i < tanks.Length; i++)
            contents.tanks.Add(new() { tank = tanks[i], amount = tanks.Length - i });
        // The progression comes before the inventory's announcement, because a tank is recognised
        // as new by comparing the collected count with the copies in the opening.
        Hub.progressionCollection.OpenChest(contents);
        Hub.chestInventory.OnChestOpened(new() { contents = contents });
    }

    private void OpenEngrams()
    {
        foreach (var engram in engrams)
            Hub.engramInventory.OnEngramDropped(engram);
        EngramOpenMenu.instance!.OpenEngrams();
    }

    private void AnswerEngrams()
    {
        var result = new OpenEngramsResult { items = [] };
        // Two items for each engram. With 2 engrams, 2 tanks and 100 coins, the items hold 100 to
        // 103 coins; items 0 and 3 have no tank, item 1 has one copy of the second tank, item 2
        // two copies of the first.
        for (int i = 0; i < 2 * engrams.Length; i++)
        {
            var item = new OpenEngramsResultItem { coins = coins + i };
            if (i % 3 > 0 && tanks.Length > 0)
                item.tanks.Add(new() { tank = tanks[i % tanks.Length], amount = i });
            result.items.Add(item);
        }
        Hub.progressionCollection.OpenEngrams(result);
        Hub.engramInventory.OnEngramsOpened(result);
    }
}
