/*
 * Checks the store as screens see it: lists of goods to read, and index variables that buy when
 * they are written. The set-up connects the updater and logs in, after which each test reads rows
 * through Get and buys through Command. Both reach the variables of the player's process, so they
 * are used from within _player.Run. Requests are finished by Settle before a result is read.
 */
using Game;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>What StoreVariables show of the store, and what screens buy through them.</summary>
public sealed class StoreVariableTests : AccountTest
{
    /// <summary>
    /// Looked up anew on each use, inside the player's process, where the collection lives.
    /// </summary>
    private static GlobalVariableCollection variables => GlobalVariableCollection.variableCollections["StoreVariables"]!;

    private Peer _player = null!;

    [SetUp]
    public void LogIn()
    {
        _player = StartGame("store", fresh: true);
        _player.Run(static () =>
        {
            // Comes before the login, so the updater is in place when the store's data arrives.
            StoreVariableUpdater.Initialize();
            AccountPeer.LogIn();
        });
        Settle(_player);
    }

    [Test]
    public void EveryKindOfGoodsHasAListAndACommand()
    {
        Assert.That(Describe("gemPackages"), Is.EqualTo("Pocketful 5 Free, Bowlful 20 Free, Boxful 50 Free"));
        Assert.That(Describe("coinPackages"), Is.EqualTo("Handful 400 20, Tinful 1300 60, Chestful 4600 200"));
        Assert.That(_player.Run(static () => Get("subscriptions")[0].GetString("price")), Is.EqualTo("Free"));

        // Indexes count from zero in the lists above: 2 is Chestful, 4600 coins for 200 gems, and
        // 1 is Bowlful, 20 free gems.
        Command("purchasingCoinPackageIndex", 2);
        Command("purchasingGemPackageIndex", 1);
        Command("purchasingSubscriptionIndex", 0);
        Assert.That(GetPurse(), Is.EqualTo((coins + 4600, gems - 200 + 20)));
        // The subscription is an inventory item, so the inventory is fetched again before looking
        // for it.
        _player.Run(static () => AccountOperations.Do("refresh the inventory"));
        Settle(_player);
        Assert.That(_player.Run(static () => Social.SocialUser.localUser.inventoryItems.Exists(static item => item.itemId == "ToyClub")));

        // Picks the first tank sold for coins, whatever its place, because the purse check below
        // counts coins.
        int offer = _player.Run(static () => Get("tanks").FindIndex(static tank => tank.GetBool("coins")));
        int cost = _player.Run(offer, static offer => Get("tanks")[offer].GetInt("cost"));
        Command("purchasingTankIndex", offer);
        Assert.That(_player.Run(offer, static offer => Get("tanks")[offer].GetBool("purchased")));
        Assert.That(GetPurse().coins, Is.EqualTo(coins + 4600 - cost));
    }

    [Test]
    public void ATankWithAllUpgradesNeedsNoCopies()
    {
        Assert.That(CountRequiredTanks(), Is.EqualTo("2 2 2"));
        _player.Run(static () =>
        {
            var upgraded = new BackendPlatform.InventoryItem
            {
                remainingUses = 1,
                customData = new() { ["UpgradeLevel"] = "5" },
            };
            Hub.progressionCollection[Hub.store.tankStoreItems[1].tank].RefreshUpgradeProgress(upgraded);
            // The upgrade was put straight into the progression; this update has the list computed
            // again, and the second tank then needs 0 copies.
            Hub.progressionCollection.UpdateGems(1);
        });
        Assert.That(CountRequiredTanks(), Is.EqualTo("2 0 2"));
    }

    private void Command(string name, int index)
    {
        _player.Run((name, index), static command => variables.Set(command.name, command.index));
        // The command is taken back to -1 at once, before the request is settled, so the same
        // index can be written again later.
        Assert.That(_player.Run(name, static name => variables.GetInt(name)), Is.EqualTo(-1));
        Settle(_player);
    }

    private (int coins, int gems) GetPurse() => _player.Run(static () => (Hub.progressionCollection.coins, Hub.progressionCollection.gems));

    private string CountRequiredTanks() =>
        _player.Run(static () => string.Join(" ", Get("tanks").Select(static tank => tank.GetInt("requiredTanks"))));

    private string Describe(string packages) =>
        _player.Run(
            packages,
            static packages =>
                string.Join(
                    ", ",
                    Get(packages).Select(static row => $"{row.GetString("name")} {row.GetInt("count")} {row.GetString("price")}")
                )
        );

    private static List<CustomObject> Get(string list)
    {
        var variable = variables.customObjectListVariables[list]!;
        return [.. Enumerable.Range(0, variable.count).Select(i => variable[i]!.value!)];
    }
}
