using Game;
using Social;
using Tests.Account;
using Tests.OfMenus;

namespace Tests.OfMatchmaking;

/// <summary>What a player does between two lives in a match on a dedicated server, with clicks on the shipped screens.</summary>
public sealed class BetweenLivesPlayTests
{
    private const string dropIn = "await Respawn/Prompt\nwait 1\nclick 660 345\nwait 4";

    private MatchmadeMatch _match = null!;
    private Peer _server = null!;
    private Peer _ada = null!;

    [SetUp]
    public void SpawnInAMatch()
    {
        _match = new(AccountTest.ReadCatalogue() with { newAccountCoins = 20_000, newAccountGems = 2_000 });
        _server = _match.StartServer();
        _match.Advance(seconds: 2);
        _ada = _match.AddClient();
        _match.Advance(seconds: 1);
        _match.Do(_ada, "click PlayPage/Play", dropIn);
        Assert.That(GetTank(), Is.EqualTo("Pip, level 0"));
    }

    [TearDown]
    public void EndMatch() => _match.Dispose();

    [Test]
    public void ATankThatIsChosenAndUpgradedOnThePageSpawnsNext()
    {
        _ada.Run(static () => MatchSteps.BuyAllOffers());
        _match.Advance(seconds: 1);
        Die();
        var tank = _ada.Run(static () =>
            Game
                .Settings.Tank.enabledTanks.First(static tank =>
                    tank != Game.Settings.Tank.selectedSettings
                    && SocialUserTankUpgradeProgressCollection.progressionCollection[tank].collectionCount > 1
                )
                .displayName
        );
        _match.Do(_ada, "await Respawn/Prompt", "click TanksTab", "wait 0.3");
        _ada.Run(tank, static tank => TanksPagePeer.Click(tank));
        _match.Do(_ada, "click TankPopup/Upgrade", "wait 0.5", "click TankPopup/Use", "wait 0.5", "click 640 30", "wait 0.5");
        Assert.That(GetTank(), Is.EqualTo("none"), "a click on a page drops no tank");
        _match.Do(_ada, "click ArenaTab", dropIn);
        Assert.That(GetTank(), Is.EqualTo(tank + ", level 1"));
    }

    [Test]
    public void TheKeysShowEmojisToOthers()
    {
        var ben = _match.AddClient();
        _match.Do(ben, "click PlayPage/Play", "await Respawn/Prompt");
        _server.Run((GetId(ben), GetId(_ada)), static players => MatchSteps.SpawnBeside(players.Item1, players.Item2));
        _match.Advance(seconds: 4);
        _match.Do(_ada, "press Digit3", "wait 0.5");
        Assert.That(ben.Run(GetId(_ada), static id => MatchSteps.GetShownEmoji(id)), Is.EqualTo("Emoji3_Wow"));
    }

    /// <summary>The server does not answer when it refuses.</summary>
    [Test]
    public void ATeamThatFillsUpDuringTheClickCanBeJoinedLater()
    {
        var ben = _match.AddClient();
        _match.Do(ben, "click PlayPage/Play", "await Respawn/Prompt");
        Die();
        _match.Do(_ada, "await Respawn/Prompt", "press T", "await Ground/Join", "wait 0.5");
        _server.Run(GetId(ben), static id => FillTeam(id));
        _match.Do(_ada, "click Ground/Join", "wait 1");
        Assert.That(GetTeam(_ada), Is.Not.EqualTo(GetTeam(ben)));
        _server.Run(GetId(_ada), static id => TankPlayer.GetPlayer(TankPlayer.playerCount - 1).JoinTeam(MatchSteps.Find(id).team));
        _match.Do(_ada, "wait 3", "click Ground/Join", "wait 1");
        Assert.That(GetTeam(_ada), Is.EqualTo(GetTeam(ben)));
    }

    private static void FillTeam(string userId)
    {
        var team = MatchSteps.Find(userId).team;
        for (int i = 0; i < 3; i++)
            App.IdlePlayers.Add().JoinTeam(team);
    }

    private int GetTeam(Peer player) => _server.Run(GetId(player), static id => MatchSteps.Find(id).team.teamId);

    private void Die()
    {
        _server.Run(GetId(_ada), static id => MatchSteps.Find(id).tank.SelfDestruct());
        _match.Do(_ada, "await Killed/Place", "wait 0.5", "press Space");
    }

    private string GetTank() =>
        _server.Run(
            GetId(_ada),
            static id =>
                MatchSteps.Find(id) is { tank.isNullReference: false } player
                    ? $"{player.tankSettings!.displayName}, level {player.tank.upgradeLevel}"
                    : "none"
        );

    private static string GetId(Peer player) => player.Run(static () => SocialUser.localUser.playerId)!;
}
