/*
 * Plays a hosted match on a shipped map by setting keys, mouse and axes and running frames, then
 * checks controller, tank, camera, sound and effects. Host opens the content, starts the match and
 * switches the red zone off before each test, and LeaveTheMatch ends it and checks that device and
 * sound are back to normal. Tests that need a tank call Spawn first, which clicks and waits until
 * the capsule is gone. Times are turned into frames at 64 a second.
 */
using System.Numerics;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

/// <summary>A host who plays with mouse and keys, with the shipped content.</summary>
public sealed class ControllerTests : EngineTest
{
    private const double startTime = 2.5; // until the tank has left its capsule

    private static TankPlayerController controller => TankPlayerController.localPlayerController!;
    /// <summary>
    /// Looked up at each use, so it throws or yields null before the spawn and after the tank's
    /// death.
    /// </summary>
    private static PlayerTank tank => controller.tank!;

    [SetUp]
    public void Host()
    {
        App.Play.OpenContent();
        // Differs from the usual 1, so a test can tell that the fade leaves the user's volume as
        // it was.
        AudioListener.volume = 0.8f;
        // Has to be set before the map loads, since that is when the match starts. Port 0 lets the
        // system pick a free port.
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(2);
        Redzone.Deactivate();
    }

    [TearDown]
    public void LeaveTheMatch()
    {
        // The match has to end before the assertion below looks at what it left. Configuration and
        // volume are also reset ahead of it, because a failed assertion would skip them.
        Frame.Reset();
        NetworkTransportManager.configuration = default;
        AudioListener.volume = 1;
        Assert.That(
            (Device.cursorConfined, Device.keepAwake, AudioListener.fade),
            Is.EqualTo((false, false, 1)),
            "whenever the match ends"
        );
    }

    [Test]
    public void InputTakesEffectInTheSameFrame()
    {
        Spawn();
        var before = tank.localPosition;
        Input.SetKey(Key.W, down: true);
        Input.SetMouseButton(0, down: true);
        RunFrames();
        Assert.That(tank.localPosition.Y, Is.GreaterThan(before.Y));
        Assert.That((controller.isMoveInput, controller.isFiringInput, Device.cursorConfined), Is.EqualTo((true, true, true)));
        Input.SetMouseButton(0, down: false);
        RunFrames();
        Assert.That(controller.isFiringInput, "in the frame in which the button goes up");
        RunFrames();
        Assert.That(controller.isFiringInput, Is.False);
        Input.SetAxis(5, 1);
        RunFrames();
        Assert.That(controller.isFiringInput, "with the trigger of a game pad");
    }

    [Test]
    public void TheTankAimsAtThePointerUntilAStickIsUsed()
    {
        Spawn();
        var camera = controller.cameraFollowCamera!;
        // Up and to the left by equal amounts, which is 45 degrees: the aim counts from straight
        // up, counterclockwise. The stick to the right therefore gives 270 further down.
        var target = tank.localPosition + new Vector2(-3, 3);
        var place = camera.ToViewport(new(target, 0));
        // The viewport runs from 0 to 1, the mouse position in pixels.
        Input.mousePosition = place.AsVector2() * Input.screenSize;
        RunFrames(60);
        Assert.That(tank.weaponCollection.aimRotation, Is.EqualTo(45).Within(2));
        Input.SetAxis(2, 1);
        RunFrames(60);
        // With the stick released, the pointer still rests on the old target, yet the aim has to
        // stay at 270.
        Input.SetAxis(2, 0);
        RunFrames(60);
        Assert.That(tank.weaponCollection.aimRotation, Is.EqualTo(270).Within(2));
        // The movement alone hands the aim back to the pointer; its position hasn't changed since
        // the start.
        Input.mouseDelta = Vector2.One;
        RunFrames(60);
        Assert.That(tank.weaponCollection.aimRotation, Is.EqualTo(45).Within(2));
    }

    [Test]
    public void TheSoundFadesInOnceWhenAMatchBegins()
    {
        Assert.That(AudioListener.fade, Is.Zero);
        // 160 frames bring the fade to a half, so the whole takes 5 s.
        RunFrames((int)(2.5 * 64));
        Assert.That(AudioListener.fade, Is.EqualTo(0.5f).Within(0.02));
        // A second player joins halfway. If that restarted the fade, it would be at a half again
        // after the next 160 frames, not at 1.
        App.IdlePlayers.Add();
        RunFrames((int)(2.5 * 64));
        Assert.That((AudioListener.fade, AudioListener.volume), Is.EqualTo((1, 0.8f)));
    }

    [Test]
    public void OnlyVisibleEnemiesOnScreenAreSpotted()
    {
        Spawn();
        App.IdlePlayers.Add();
        var other = TankPlayer.GetPlayer(1);
        // Without a team in common, the other player counts as an enemy.
        other.LeaveTeam();
        other.tankSettings = localPlayer.tankSettings;
        other.SpawnTank(tank.localPosition.X + 3, tank.localPosition.Y, force: true);
        RunFrames();
        Assert.That(localPlayer.spottedEnemy);
        var enemy = PlayerTank.GetTankForReference(other.tank.tankId)!;
        // Far off the screen, though still in the match and visible.
        enemy.transform.position += new Vector3(40, 0, 0);
        RunFrames();
        Assert.That(localPlayer.spottedEnemy, Is.False);
        // Back in view for a frame, so that invisibility alone can account for the next loss of
        // sight.
        enemy.transform.position -= new Vector3(40, 0, 0);
        RunFrames();
        enemy.invisible = true;
        RunFrames();
        Assert.That(localPlayer.spottedEnemy, Is.False);
        // Visible again as well, so that the enemy is spotted until the user's own tank goes.
        enemy.invisible = false;
        RunFrames();
        tank.SelfDestruct();
        RunFrames(2);
        Assert.That(
            (localPlayer.spottedEnemy, Device.cursorConfined),
            Is.EqualTo((false, false)),
            "without a tank there is nothing to hide from"
        );
    }

    [Test]
    public void ATankIsHiddenUntilItsCapsuleOpens()
    {
        // Spawns directly, since Spawn would wait until the capsule had opened.
        localPlayer.SpawnTank(0, 0, force: true);
        tank.ForceLevelUp(4); // which replaces its avatar
        // Stops two frames before the fall ends; the four frames below lead two past it.
        RunFrames((int)(tank.spawnFallDuration * 64) - 2);
        Assert.That(tank.avatar!.isActive, Is.False);
        RunFrames(4);
        Assert.That(tank.avatar!.isActive);
    }

    [Test]
    public void ASpawnCapsuleHasItsTeamColourAndResetsForReuse()
    {
        Spawn();
        App.IdlePlayers.Add();
        var other = TankPlayer.GetPlayer(1);
        other.LeaveTeam();
        var template = Resources.Load<TankSpawnCapsuleEffect>("Effects/SpawnCapsule");
        int id = EffectsManager.instance.GetEffectId(template);
        var capsule = (TankSpawnCapsuleEffect)EffectsManager.instance.CreateEffect(id)!;
        foreach (
            var (player, texture) in new[]
            {
                (localPlayer, capsule.teammateTexture),
                (other, capsule.enemyTexture),
                (null, capsule.aiTexture),
            }
        )
        {
            // A capsule without a player gets the texture for computer players.
            capsule.player = new(player);
            // Called by hand, as the texture depends on who is looking: the same capsule can be a
            // teammate's to one and an enemy's to another.
            capsule.OnPlayerControllerBeginRender(controller);
            var shown = new PropertyBlock();
            capsule.frags[0].GetComponent<MeshRenderer>()!.GetPropertyBlock(shown);
            Assert.That(shown.GetTexture(ShaderProperty.mainTexture), Is.SameAs(texture));
        }

        var shard = capsule.frags[0].transform;
        var place = shard.localPosition;
        capsule.Open();
        // The middle of the explosion, when the shards are on their way.
        RunFrames((int)((capsule.explosionDelay + capsule.explosionTime / 2) * 64));
        Assert.That(Vector3.Distance(shard.localPosition, place), Is.GreaterThan(0.5f));
        // Half an explosion would reach the end; the other half is margin.
        RunFrames((int)(capsule.explosionTime * 64));
        Assert.That(capsule.sceneObject.activeSelf, Is.False);
        // Takes out as many effects as lie idle, so this capsule comes up whatever its place in
        // the queue.
        for (int idle = capsule.recycler.inactiveObjects; idle > 0; idle--)
            EffectsManager.instance.CreateEffect(id);
        Assert.That(capsule.sceneObject.activeSelf, "others wait for their turn, too");
        Assert.That((shard.localPosition, shard.localScale), Is.EqualTo((place, Vector3.One)));
    }

    [Test]
    public void TheCameraShakesWhenTheTankIsDestroyed()
    {
        Spawn();
        var eye = controller.cameraFollowCamera!.transform;
        Assert.That(eye.localPosition, Is.EqualTo(Vector3.Zero));
        tank.SelfDestruct();
        // Three frames are enough to see the shake; after 40 more, about 0.67 s in all, the camera
        // must be at rest again.
        RunFrames(3);
        Assert.That(eye.localPosition, Is.Not.EqualTo(Vector3.Zero));
        RunFrames(40);
        Assert.That(eye.localPosition, Is.EqualTo(Vector3.Zero));
    }

    /// <summary>Spawns with a click on the middle of the screen.</summary>
    private static void Spawn()
    {
        RunFrames();
        Input.mousePosition = Input.screenSize / 2;
        // Press and release get a frame each, or the game would see no click.
        foreach (bool down in new[] { true, false })
        {
            Input.SetMouseButton(0, down);
            RunFrames();
        }
        RunFrames((int)(startTime * 64));
    }
}
