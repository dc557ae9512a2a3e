/*
 * Plays a hosted match in a real window, from the menu to three deaths, back to the menu and into
 * a second match. All input goes through Do, which hands a script to the window and runs frames
 * until it is over, so game time advances by a fixed step per frame. Host must come before DropIn,
 * and DropIn before DriveAndFire or SelfDestruct, which need a living tank. The match changes
 * static configuration, which CloseWindow puts back.
 */
using System.Numerics;
using Desktop;
using Game;
using Utilities.Networking;

namespace Tests.OfMenus;

/// <summary>A whole evening in the real window, with keys and clicks alone: from the menu through three lives and back.</summary>
public sealed class JourneyTests : EngineTest
{
    /// <summary>
    /// Each frame counts as 50 ms of game time however long it takes to draw, so waits in scripts
    /// don't depend on the machine.
    /// </summary>
    private const double frame = 1 / 20.0;
    private const float respawnDelay = 6;

    private Window _window = null!;

    [SetUp]
    public void OpenWindow()
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null) Assert.Ignore("There is no screen: run the tests under xvfb-run.");
        Assert.That(App.Play.OpenContent());
        _window = new("Test", 640, 360);
        Scenes.Load("Main");
        Do("wait 1");
    }

    [TearDown]
    public void CloseWindow()
    {
        // These are statics that outlive the window. Without the reset, the host configuration and
        // the changed respawn delay would leak into the next test.
        Frame.Reset();
        NetworkTransportManager.configuration = default;
        SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>());
        // The window is still null if OpenWindow stopped before creating it, as when there is no
        // screen.
        _window?.Dispose();
    }

    [Test]
    public void AHostPlaysThreeLivesAndComesBack()
    {
        Host();

        DropIn();
        DriveAndFire();
        Do("press Escape", "wait 0.3");
        Assert.That(question.title.text, Is.EqualTo("SELF-DESTRUCT?"));
        Do("press Escape", "press N", "wait 0.3");
        Assert.That((question.shown, tank != null), Is.EqualTo((false, true)), "a second Escape answers nothing, and the tank lives on");
        SelfDestruct();

        Do("wait 4");
        Assert.That((IsShown<SpectateKiller>(), IsShown<SpawnMenu>()), Is.EqualTo((false, true)));
        // About 4.3 of the 6 seconds have passed since the death: 0.3 in SelfDestruct and 4 here.
        // Some 1.7 are left, shown as "01".
        Assert.That(Find<Game.UI.DateTime>().Select(time => time.GetComponent<Text>()!.text), Is.EqualTo(new[] { "01" }));
        Do("click 640 360");
        Assert.That(tank, Is.Null, "too early");
        // Brings the time since the death to over 6.3 seconds, past the delay, so the same click
        // now works.
        Do("wait 2");

        DropIn();
        SelfDestruct();
        Do("press Space", "wait 0.2");
        Assert.That(IsShown<SpawnMenu>(), "whoever goes on need not watch");
        Do($"wait {respawnDelay}");
        DropIn();
        SelfDestruct();
        Do("wait 4.5", "press Escape", "wait 0.3");
        // The same key that asked about self-destruction asks about quitting now that there is no
        // tank.
        Assert.That(question.title.text, Is.EqualTo("QUIT TO MENU?"));
        Do("press Y 0.05", "wait 0.5");
        Assert.That((IsShown<Menu>(), IsShown<LoadingScreen>()), Is.EqualTo((true, false)));

        // A second match shows that the first left nothing behind that would prevent hosting or
        // spawning.
        Host();
        DropIn();
    }

    private static PlayerTank? tank => TankPlayerController.localPlayerController.OrNull()?.tank.OrNull();
    private static PopupMenu question => Find<PopupMenu>().Single();

    private void Host()
    {
        // A press of 0.05 seconds is one frame, so the loading screen is checked right after the
        // key. The configuration below then replaces the one the menu chose, before the wait lets
        // the match start.
        Do("press Enter 0.05");
        Assert.That(IsShown<LoadingScreen>(), "at once");
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);   // another match may run on this machine
        Do("wait 1");
        Assert.That((IsShown<LoadingScreen>(), IsShown<SpawnMenu>()), Is.EqualTo((false, true)));
        // Replaces the server's own delay, so that the waits in the test can be counted against a
        // known number.
        SkirmoraServerVars.vars.respawnDelay = respawnDelay;
    }

    private void DropIn()
    {
        Do("click 640 360", "wait 2");
        Assert.That(tank, Is.Not.Null);
        Assert.That(IsShown<SpawnMenu>(), Is.False);
    }

    private void DriveAndFire()
    {
        var start = tank!.transform.position;
        Do("hold D", "wait 0.5", "release D");
        Assert.That(tank.transform.position.X, Is.GreaterThan(start.X + 0.5f));
        Do("move 640 100", "press LeftMouse 0.2");
        Assert.That(tank.weaponCollection[0]!.shotsRemaining, Is.LessThan(tank.weaponCollection[0]!.settings.shotsPerMagazine));
    }

    private void SelfDestruct()
    {
        Do("press Escape", "wait 0.3", "press Y", "wait 0.3");
        // The tank must be gone and the view of the killer up, which is the state the waits after
        // each death are counted from.
        Assert.That((tank, IsShown<SpectateKiller>()), Is.EqualTo(((PlayerTank?)null, true)));
    }

    /// <summary>Steps as in scripts for the whole game, as fast as the machine draws them.</summary>
    private void Do(params string[] steps)
    {
        // Steps are joined with line breaks, as in a script file. Errors are checked before the
        // loop, so a misspelt step fails with its message instead of being played.
        _window.script = new(string.Join('\n', steps));
        Assert.That(_window.script.errors, Is.Empty);
        while (!_window.script.isOver)
        {
            _window.TakeInput();
            _window.RunFrame(frame);
        }
    }

    private static bool IsShown<T>() where T : class => Find<T>().Count > 0;

    private static List<T> Find<T>() where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
