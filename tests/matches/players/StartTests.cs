/*
 * Runs the shipped scenes in the engine itself, without a PlayerMatch, from the menu and from the
 * start as a host. The network configuration is static, so a test sets it before it loads a map,
 * and LeaveTheMatch resets it for the next one. Time is counted in frames, 64 to a second.
 */
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

/// <summary>From the first scene into a match, with the shipped content.</summary>
public class StartTests : EngineTest
{
    [SetUp]
    public void OpenContent() => App.Play.OpenContent();

    [TearDown]
    public void LeaveTheMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    [Test]
    public void TheGameBeginsInTheMenu()
    {
        Scenes.Load("Main");
        RunFrames(2);
        // The menu is not there at once: it is missing after two frames and present after five,
        // when the loading screen has gone.
        Assert.That(Find<Menu>(), Is.Empty);
        RunFrames(3);
        Assert.That((Find<Menu>().Count, Find<LoadingScreen>().Count, Find<Main>().Single().overlay == null), Is.EqualTo((1, 0, true)));
    }

    [Test]
    public void AHostSpawnsWithOneClick()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(64);
        Assert.That(localPlayer.tankSettings!.name, Does.StartWith("Tank_Standard"));
        Assert.That(localPlayer.currentSpectateTarget, Is.TypeOf<SpawnPoint>());

        // OnClick takes no position, so the mouse is placed first.
        Input.mousePosition = Input.screenSize / 2;
        Find<SpawnMenu>()[0].OnClick();
        Assert.That(localPlayer.currentSpectateTarget, Is.EqualTo(localPlayer));
        Assert.That(Find<SpawnMenu>(), Is.Empty);

        RunFrames(3 * 64);
        localPlayer.SelfDestructTank();
        RunFrames(3 * 64);
        Assert.That(Find<SpawnMenu>(), Is.Empty, "the player looks at the wreck");
        RunFrames(2 * 64);
        Assert.That(Find<SpawnMenu>(), Has.Count.EqualTo(1));
        // Five seconds of the 30 have passed since the self-destruction: three while the wreck was
        // shown and two more.
        Assert.That(localPlayer.timeUntilNextRespawn, Is.EqualTo(25).Within(0.1));
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
