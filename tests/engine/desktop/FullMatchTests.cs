/*
 * Plays one long session in which each helper starts from the state that the one before has left,
 * so their order matters. Do feeds scripted input to the window and runs frames until the script
 * is over, and WaitUntil runs frames until something shows up. Both advance the game by a fixed
 * step, so the durations checked here are game time and do not depend on the machine's speed. The
 * properties search the scene anew on each use, because menus and tanks come and go.
 */
using System.Numerics;
using Desktop;
using Game;
using static Tests.OfMenus.PlaySession;

namespace Tests.OfMenus;

/// <summary>Plays the whole game in a real window with scripted input: from the menu through three lives and back.</summary>
public sealed class FullMatchTests
{
    private const double frame = 1 / 20.0;

    /// <summary>
    /// Static because the lambda that opens the window is static and cannot reach an instance.
    /// </summary>
    private static Window _window = null!;

    /// <summary>
    /// Throws unless exactly one such menu exists, which is a check in itself.
    /// </summary>
    private static PopupMenu question => Find<PopupMenu>().Single();
    private static Game.UI.DateTime clock => Find<SpawnMenu>().Single().respawnTimer;
    private static string countdown => clock.GetComponent<Text>()!.text;

    [Test]
    public void AHostPlaysThreeLivesAndHostsAgain()
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null)
            Assert.Ignore("There is no screen: run the tests under xvfb-run.");
        Peer.Take("journey", fresh: true)
            .Run(static () =>
            {
                Assert.That(App.Play.OpenContent());
                // The window is closed even when an assertion fails on the way.
                using (_window = new("Test", 640, 360))
                    PlayEvening();
            });
    }

    private static void PlayEvening()
    {
        Begin();
        Do("wait 0.5");
        Device.frameRate = 0; // no frame waits for its time
        Host();

        DropIn();
        DriveAndFire();
        ThinkBetterOfIt();
        SelfDestruct();
        SitOutTheCountdown();

        DropIn();
        SelfDestruct();
        // Both presses fall within the first 0.4 seconds after death and must have no effect. The
        // one after the longer wait, about a second after death, opens the spawn menu well before
        // the four seconds that it takes unaided.
        Do("press Space", "wait 0.2", "press Space", "wait 0.2");
        Assert.That(IsShown<SpawnMenu>(), Is.False, "keys that are hammered while dying do not close the screen unseen");
        Do("wait 0.6", "press Space", "wait 0.2");
        Assert.That(IsShown<SpawnMenu>(), "whoever goes on need not watch");
        WaitUntil(static () => !clock.sceneObject.activeSelf);

        DropIn();
        SelfDestruct();
        WaitUntil(IsShown<SpawnMenu>);
        Quit();

        // Hosting once more shows that quitting left nothing behind that stands in the way of a
        // new match.
        Host();
        DropIn();
    }

    private static void Host()
    {
        PassSignIn();
        Do(PointAt("Host"), "press LeftMouse");
        // Another match may run on this machine.
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        // The last canvas in drawing order covers the others. Do runs no frame after its last
        // step, so this sees the state right after the click.
        Assert.That(
            Canvas.inDrawingOrder[^1].GetComponent<LoadingScreen>(),
            Is.Not.Null,
            "on top of the very frame in which the button is let go"
        );
        // The arena has to appear about half a second after the click, neither at once nor late.
        Assert.That(WaitUntil(IsShown<SpawnPoint>), Is.EqualTo(0.55).Within(0.1), "the arena");
        Assert.That(WaitUntil(static () => IsShown<SpawnMenu>() && !IsShown<LoadingScreen>() && !IsShown<SplashMenu>()), Is.LessThan(0.3));
    }

    /// <summary>Spawns with a click a little beside the screen's centre, where every spawn point has room.</summary>
    private static void DropIn()
    {
        // Scripts count from the top left of a 1280 by 720 screen, whatever the window's size.
        // This is 20 to the right of the centre and 15 above it.
        Do("move 660 345");
        // The camera may still be moving.
        WaitUntil(static () => Vector2.Distance(player.position, player.currentSpectateTarget!.transform!.position.AsVector2()) < 0.01f);
        // The floor position under the pointer is taken before the click, since the camera may
        // move once the tank exists.
        var place = FloorRaycast.Find(TankPlayerController.localPlayerController!.cameraFollowCamera!, Input.mousePosition)!.Value;
        Assert.That(Vector2.Distance(place, player.position), Is.InRange(0.4f, 0.75f), "from the spawn point");
        Do("click");
        Assert.That((IsShown<SpawnMenu>(), tank != null), Is.EqualTo((false, true)));
        WaitUntil(static () => !tank!.invincible);
        Assert.That(Vector2.Distance(tank!.localPosition, place), Is.LessThan(0.05f), "where the click was");
        Assert.That(IsShown<Game.UI.HUD.TankAmmoDisplay>());
    }

    private static void DriveAndFire()
    {
        // Kept as the position before driving, because the tank's own changes with every frame.
        var start = tank!.localPosition;
        Do("hold A", "wait 0.5", "release A");
        Assert.That(tank.localPosition.X, Is.LessThan(start.X - 0.5f));
        Do("move 640 100", "hold LeftMouse");
        // Holding the button until a shot exists avoids guessing how many frames firing takes.
        WaitUntil(static () => FindOwnShots().Any());
        Do("release LeftMouse");
        Assert.That(tank.weaponCollection[0]!.shotsRemaining, Is.LessThan(tank.weaponCollection[0]!.settings.shotsPerMagazine));
    }

    private static IEnumerable<Projectile> FindOwnShots() => Find<Projectile>().Where(static shot => shot.player == player);

    private static void ThinkBetterOfIt()
    {
        Do("press Escape", "wait 0.3");
        Assert.That((question.shown, question.title.text), Is.EqualTo((true, "SELF-DESTRUCT?")));
        Do("press Escape", "wait 0.1");
        Assert.That(question.shown, "a second Escape answers nothing");
        Do(PointAt("No"), "click", "wait 0.3");
        Assert.That((question.shown, tank != null), Is.EqualTo((false, true)));
    }

    private static void SelfDestruct()
    {
        Do("press Escape", "wait 0.3");
        // Read before the answer is clicked, because the tank is gone right after it.
        var place = tank!.transform.position;
        Do(PointAt("Yes"), "click");
        Assert.That((tank, question.shown, IsShown<SpawnMenu>()), Is.EqualTo(((PlayerTank?)null, false, false)));
        // Exactly one blast may lie near the place of death. Others farther away do not count.
        Assert.That(Find<TankDeathEffect>().Select(blast => Vector3.Distance(blast.transform.position, place)), Has.One.LessThan(0.5f));
        Assert.That(Find<KillerCard>().Single().killerName.text, Is.EqualTo("Yourself"));
    }

    private static void SitOutTheCountdown()
    {
        // Nobody presses a key in this life, so the menu comes by itself after about four seconds.
        Assert.That(WaitUntil(IsShown<SpawnMenu>), Is.EqualTo(4).Within(0.3));
        Do("wait 0.3");
        Assert.That((IsShown<SpectateKiller>(), countdown), Is.EqualTo((false, "01")));
        // The click comes while the timer still runs. It must neither spawn a tank now nor be
        // remembered and spawn one when the timer ends.
        Do("click 640 360", "wait 0.6");
        Assert.That((tank, countdown), Is.EqualTo(((PlayerTank?)null, "00")), "too early");
        WaitUntil(static () => !clock.sceneObject.activeSelf);
        Assert.That((tank, IsShown<SpawnMenu>()), Is.EqualTo(((PlayerTank?)null, true)), "nor is that click kept for later");
    }

    private static void Quit()
    {
        Do("press Escape", "wait 0.3");
        Assert.That(question.title.text, Is.EqualTo("QUIT TO MENU?"));
        // Answers with the key instead of pointing at the button, and holds it for 0.05 seconds,
        // which is one frame.
        Do("press Y 0.05", "wait 0.5");
        Assert.That((IsShown<Menu>(), IsShown<LoadingScreen>(), IsShown<SpawnPoint>()), Is.EqualTo((true, false, false)));
        Assert.That(Find<ErrorPopup>().Single().shown, Is.False);
    }

    /// <summary>Runs <see cref="InputScript"/> steps as fast as possible, with no frame after the last one.</summary>
    private static void Do(params string[] steps)
    {
        _window.script = Read(steps);
        // Input is taken before each check of the script's end, so the last step has acted on the
        // input when the loop stops, but no frame has followed it. Callers can thus look at the
        // state before the game moves on.
        for (_window.TakeInput(); !_window.script.isOver; _window.TakeInput())
            _window.RunFrame(frame);
    }

    /// <summary>Runs frames until the condition holds, and returns the seconds that it took.</summary>
    private static double WaitUntil(Func<bool> isReached)
    {
        // The condition is tested before the first frame, so 0 comes back if it already holds. Ten
        // seconds of game time without success fail the test instead of looping forever.
        double start = Time.unscaledTime;
        while (!isReached())
        {
            Assert.That(Time.unscaledTime - start, Is.LessThan(10), "waited in vain");
            _window.RunFrame(frame);
        }
        return Time.unscaledTime - start;
    }
}
