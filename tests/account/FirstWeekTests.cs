using Game;
using Social;
using Tests.OfMatchmaking;

namespace Tests.Account;

/// <summary>The life of a new player from the first start of the game to the second tier, with everything real but the screens.</summary>
public sealed class FirstWeekTests
{
    private readonly string _folder = Directory.CreateTempSubdirectory("first-week").FullName;
    private MatchmadeMatch _match = null!;
    private Peer _server = null!;
    private Peer _player = null!;
    private Peer _opponent = null!;

    [OneTimeTearDown]
    public void DeleteFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void ANewPlayerReachesTheSecondTier()
    {
        var profile = Path.Combine(_folder, "profile");
        var database = Path.Combine(_folder, "backend.db");
        // Stars and gems come quickly here, so that the week fits into one test.
        var catalogue = AccountTest.ReadCatalogue() with
        {
            newAccountGems = 1000,
            newAccountCoins = 20_000,
            starChest = new("StarChest", refreshInterval: 1, requiredStars: 10),
        };
        _match = new(catalogue, database);
        _server = _match.StartServer();
        _player = StartGame(profile);

        BecomeAGuest();
        WinTheTutorialChest();
        OpenItAndUpgrade();
        HostAMatch();
        WinMore();
        OpenWhatComesByTheClock();
        Shop();
        ReachTheNextTier();

        var before = Describe();
        var time = _match.backend.time.GetUtcNow();
        _match.Dispose();
        _match = new(catalogue, database);
        _match.backend.time.Advance(time - _match.backend.time.GetUtcNow());
        _player = StartGame(profile);
        Do(static () => SocialUser.localUser.Initialize());
        Assert.That(Describe(), Is.EqualTo(before), "after a restart of game and backend");
        _match.Dispose();
    }

    private Peer StartGame(string profile)
    {
        var game = _match.AddClient(inMenu: false);
        game.Run(
            profile,
            static profile =>
            {
                StoredSettings.Open(profile);
                AccountPeer.UseServices();
                Hub.Initialize();
            }
        );
        return game;
    }

    private void BecomeAGuest()
    {
        _player.Run(static () =>
            SocialUser.localUser.onGooglePlayLoginFailed += static () => AccountPeer.lastQuestion = "sign in or play as a guest"
        );
        Do(static () => SocialUser.localUser.Initialize());
        Assert.That(_player.Run(static () => AccountPeer.lastQuestion), Is.EqualTo("sign in or play as a guest"));
        Assert.That(_player.Run(static () => SocialUser.localUser.loggedIn), Is.False);
        Do(static () => SocialUser.localUser.DeviceLogIn());
        Do(static () => SocialUser.localUser.SetName(NameGenerator.GenerateName(), null));
        Assert.That(_player.Run(static () => SocialUser.localUser.name), Is.Not.Empty);
        Do(static () => Hub.GrantTutorialTank(static granted => Assert.That(granted)));
        Assert.That(_player.Run(static () => Game.Settings.Tank.selectedSettings!.displayName), Is.EqualTo("Pip"));
    }

    private void WinTheTutorialChest()
    {
        _opponent = _match.AddClient();
        _match.Advance(seconds: 1);
        EnterMatch();
        Hit();
        Assert.That(GetChest(0), Is.EqualTo("TutorialChest_A"));
        LeaveMatch();
    }

    private void OpenItAndUpgrade()
    {
        Do(static () => Hub.UnlockChest(0));
        Do(static () => Hub.OpenChest(0, useGems: false));
        Assert.That(GetChest(0), Is.EqualTo("TutorialChest_A"), "it needs its time");
        _match.Advance(seconds: 12);
        Do(static () => SocialUser.localUser.RefreshInventory()); // the game's clock follows the backend's with each answer
        Do(static () => Hub.OpenChest(0, useGems: false));
        Assert.That(GetChest(0), Is.Null);
        Do(static () => Assert.That(Hub.UpgradeTank(Hub.progressionCollection[Game.Settings.Tank.selectedSettings!], null)));
        Assert.That(_player.Run(static () => Hub.progressionCollection[Game.Settings.Tank.selectedSettings!].upgradeLevel), Is.EqualTo(1));

        Do(static () => Hub.GiveTutorialChest(null));
        Do(static () => Hub.OpenChest(0, useGems: true));
        Assert.That(
            _player.Run(static () => Hub.progressionCollection.ownedTanks),
            Is.EqualTo(2),
            "the second chest holds the second tank"
        );
    }

    private void HostAMatch()
    {
        using var port = new HostPort();
        _player.Run(static () => MenuVariableUpdater.HostGame());
        Assert.That(_match.WaitForEnd(_player), Is.EqualTo("in a match"));
        _match.Advance(seconds: 3);
        _player.Run(static () => MatchSteps.Spawn());
        _match.Advance(seconds: 4);
        Assert.That(_player.Run(static () => TankPlayerController.localPlayerController!.tank!.upgradeLevel), Is.EqualTo(1));
        _player.Run(static () => MatchSteps.PressEmojiButton(0));
        Assert.That(
            _player.Run(static () => TankPlayerController.localPlayerController!.tank!.currentEmoji!.name),
            Is.EqualTo("Emoji1_Smile")
        );
        LeaveMatch();
    }

    private void WinMore()
    {
        EnterMatch();
        _match.Advance(seconds: 181, frames: 5);
        Hit();
        Assert.That(GetChest(0), Is.Not.Null, "a chest from a match");
        Hit();
        Assert.That(_player.Run(static () => Hub.engramInventory.engrams), Is.EqualTo(1), "and a capsule");
        for (int level = 1; level < 5; level++)
        {
            _server.Run(GetId(_player), static id => MatchSteps.Find(id).tank.GiveResources(100_000));
            _match.Advance(seconds: 1);
            _player.Run(static () => TankPlayerController.localPlayerController!.tank!.LevelUp());
            _match.Advance(seconds: 5);
        }
        Assert.That(_player.Run(static () => Hub.dailyChests.stars), Is.EqualTo(1 + 2 + 3 + 4), "and stars");
        LeaveMatch();
        Do(static () => Hub.OpenChest(0, useGems: true));
        Assert.That(GetChest(0), Is.Null);
        Do(static () => Hub.OpenEngrams(doublePickups: true));
        Assert.That(_player.Run(static () => Hub.engramInventory.engrams), Is.Zero);
    }

    private void OpenWhatComesByTheClock()
    {
        Do(static () => Hub.OpenFreeChest());
        Assert.That(_player.Run(static () => Hub.dailyChests.freeChests[0].opened));
        Do(static () => Hub.RefreshCoinChestAvailable());
        int coins = GetCoins();
        Do(static () => Hub.OpenCoinChest());
        Assert.That(GetCoins(), Is.GreaterThan(coins));
        Do(static () => Hub.OpenVIPChest());
        Assert.That(_player.Run(static () => Hub.dailyChests.vipChestAvailableTime > UtcClock.now));
        Do(static () => Hub.OpenStarChest());
        Assert.That(_player.Run(static () => Hub.dailyChests.stars), Is.Zero, "all were needed");
    }

    private void Shop()
    {
        int coins = GetCoins();
        Do(static () => Hub.PurchaseCoinStoreItem(0));
        Assert.That(GetCoins(), Is.EqualTo(coins + 400));
        Do(static () => Hub.PurchaseTankStoreItem(0));
        Assert.That(_player.Run(static () => Hub.store.tankStoreItems[0].available), Is.False);
        int gems = GetGems();
        Do(static () => Hub.PurchaseGemStoreItem(0));
        Do(static () => Hub.PurchaseGemStoreItem(0));
        Assert.That(GetGems(), Is.EqualTo(gems + 5), "the pack comes only once in a while");
        Do(static () => Hub.PurchaseStarterPack(0));
        Assert.That(_player.Run(static () => Hub.store.starterPacks[TankTier.Tier0][0].purchased));
        Do(static () => Hub.PurchaseSubscription(0));
        Do(static () => SocialUser.localUser.RefreshInventory());
        Assert.That(_player.Run(static () => SocialUser.localUser.inventoryItems.Exists(static item => item.itemId == "ToyClub")));
    }

    private void ReachTheNextTier()
    {
        for (int day = 0; day < 20 && GetTier() == 0; day++)
        {
            Do(static () => MatchSteps.BuyAllOffers());
            Do(static () => MatchSteps.UpgradeAll());
            _match.backend.time.Advance(TimeSpan.FromDays(1));
            Do(static () => SocialUser.localUser.RefreshInventory());
        }
        Assert.That(GetTier(), Is.EqualTo(1));
    }

    // Steps.

    private void Do(Action step)
    {
        _player.Run(step);
        _match.Advance(seconds: 0.5);
    }

    private void EnterMatch()
    {
        foreach (var player in (Peer[])[_player, _opponent])
            Assert.That(_match.Play(player), Is.EqualTo("in a match"));
        _match.Advance(seconds: 3);
        foreach (var player in (Peer[])[_player, _opponent])
            player.Run(static () => MatchSteps.Spawn());
        _match.Advance(seconds: 4);
    }

    private void LeaveMatch()
    {
        foreach (var player in (Peer[])[_player, _opponent])
            player.Run(static () => MenuVariableUpdater.LoadMenu());
        _match.Advance(seconds: 2);
    }

    private void Hit()
    {
        _server.Run((GetId(_opponent), GetId(_player)), static hit => MatchSteps.Hit(hit.Item1, hit.Item2));
        _match.Advance(seconds: 1);
    }

    private string Describe() => _player.Run(static () => AccountPeer.Describe());

    private string? GetChest(int slot) => _player.Run(slot, static slot => Hub.chestInventory.GetChest(slot).chest?.name);

    private int GetTier() => _player.Run(static () => (int)Hub.dailyChests.starChest.tier);

    private int GetCoins() => _player.Run(static () => Hub.progressionCollection.coins);

    private int GetGems() => _player.Run(static () => Hub.progressionCollection.gems);

    private static string GetId(Peer player) => player.Run(static () => SocialUser.localUser.playerId)!;
}
