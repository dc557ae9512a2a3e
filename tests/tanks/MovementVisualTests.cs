using System.Numerics;
using Game;
using Game.TankComponents;

namespace Tests.OfTanks;

/// <summary>The visuals and sound of a tank's movement. The tests move the tank directly.</summary>
public class MovementVisualTests : EngineTest
{
    private sealed class NoPicture : IGraphics
    {
        public void DrawFrame() { }

        public void PrepareShaders() { }
    }

    private const string looks = """
        asset Rubber : Material     textureScale=(1, 5)
        asset Dust : MovementParticles  particleSystem=Puffs
        template Puffs
          + ParticleSystem          loop=true  playOnStart=false

        template TreadsLook
          + Avatar.Tank
          + TankMovementTreads      treadWidth=1
          + TreadManager            leftTreadRenderer=Left  rightTreadRenderer=Right
          + TankMovementParticle    movementParticleSettings=Dust  minimumForwardMoveSpeed=2  minimumSlideMoveSpeed=1
          + AudioSource Drive
          + AudioSource Idle
          + TankMovementAudioManager  driveAudioSource=Drive  idleAudioSource=Idle  normalizedVolumeVelocityRange=(0, 0.5)
                                    drivePitchRange=(0.8, 1.6)  driveVolumeRange=(0.2, 1)  overallIdleVolume=0.5
          Left
            + MeshRenderer          materials=[Rubber]
          Right
            + MeshRenderer          materials=[Rubber]

        // One unit is one turn of a wheel.
        template WheelsLook
          + Avatar.Tank
          + TankMovementTurnRadius  frontWheelPosition=1  backWheelPosition=-1
          + WheelManager            wheelDiameter=0.31831  wheels=[{wheel=Front} {wheel=Back wheelAngleMultiplier=-0.5}]  axles=[{axle=Axle}]
          Front
          Back
          Axle
        """;

    private SceneObject _tank = null!;
    private Content _content = null!;

    [SetUp]
    public void OpenTheWindow()
    {
        Platform.graphics = new NoPicture();
        _content = TestSheets.ReadCorrect(looks);
        _tank = new("Tank");
    }

    [TearDown]
    public void CloseTheWindow() => Platform.graphics = null;

    private T MakeLook<T>(string name)
        where T : Component
    {
        var look = SceneObject.Copy(_content.Load<Game.Avatar.Tank>(name)!, _tank.transform);
        look.movement.transform = _tank.transform;
        look.movement.stats = new Stats { maxVelocity = 4 };
        return look.GetComponent<T>()!;
    }

    /// <param name="turn">Counter-clockwise rotation in degrees, applied after the movement.</param>
    private void Step(float forwards, float turn = 0, float sideways = 0)
    {
        _tank.transform.position += Vector3.Transform(new(sideways, forwards, 0), _tank.transform.rotation);
        _tank.transform.localEuler += new Vector3(0, 0, turn);
        RunFrames();
    }

    [TestCase(0, 0, 0, 0)]
    [TestCase(0.25f, 0, 0.25f, 0.25f)]
    [TestCase(-0.1f, 0, 0.9f, 0.9f)]
    [TestCase(0, 6, 0.9477f, 0.0523f)]
    public void EachTreadScrollsWithItsSideOfTheTank(float way, float turn, float left, float right)
    {
        var treads = MakeLook<TreadManager>("TreadsLook");
        Step(way, turn);
        foreach (var (tread, offset) in new[] { (treads.leftTreadRenderer, left), (treads.rightTreadRenderer, right) })
        {
            var block = new PropertyBlock();
            tread.GetPropertyBlock(block);
            Assert.That(
                Vector4.Distance(block.GetVector(ShaderProperty.mainTexturePlace), new(1, 5, 0, offset)),
                Is.LessThan(0.001f),
                tread.name
            );
        }
    }

    /// <summary>On a turn radius of 1, with a wheel base of 2, the front wheels are steered by atan(2).</summary>
    [TestCase(0.1f, 0, 0)]
    [TestCase(0.1f, 5.7296f, 63.435f)]
    [TestCase(0.1f, -5.7296f, -63.435f)]
    [TestCase(-0.1f, -5.7296f, 63.435f)]
    [TestCase(0, 5, 0)]
    public void WheelsRollAndSteerWithTheMovement(float way, float turn, float steering)
    {
        var wheels = MakeLook<WheelManager>("WheelsLook");
        Step(way, turn);
        Assert.That(GetSteering(wheels.wheels[0].wheel), Is.EqualTo(steering).Within(0.01));
        Assert.That(GetSteering(wheels.wheels[1].wheel), Is.EqualTo(-steering / 2).Within(0.01));
        var top = Vector3.Transform(-Vector3.UnitZ, wheels.axles[0].axle.localRotation);
        Assert.That(MathF.Atan2(top.Y, -top.Z), Is.EqualTo(way * MathF.Tau).Within(0.001), "the top runs ahead");
    }

    private static float GetSteering(Transform wheel)
    {
        var axle = Vector3.Transform(Vector3.UnitX, wheel.localRotation);
        return float.RadiansToDegrees(MathF.Atan2(axle.Y, axle.X));
    }

    [Test]
    public void DustAppearsWhileTheTankIsFastOrSlides()
    {
        MakeLook<TankMovementParticle>("TreadsLook");
        var dust = _tank.transform.GetChild(0).GetChild(2).sceneObject.GetComponent<ParticleSystem>()!;
        foreach (
            var (forwards, sideways, flies) in new (float, float, bool)[]
            {
                (1.9f, 0, false),
                (2.1f, 0, true),
                (0, 0, false),
                (0, -1.1f, true),
                (0, 0.9f, false),
                (-3f, 0, true),
            }
        )
        {
            Step(forwards / 64, sideways: sideways / 64);
            Assert.That(dust.isPlaying, Is.EqualTo(flies), $"{forwards} {sideways}");
        }
    }

    [Test]
    public void TheEngineSoundFollowsTheSpeedAndEndsWithTheTank()
    {
        var sound = MakeLook<TankMovementAudioManager>("TreadsLook");
        foreach (
            var (speed, pitch, drive, idle) in new (float, float, float, float)[]
            {
                (0, 0.8f, 0.2f, 0.4f),
                (1, 1, 0.6f, 0.2f),
                (2, 1.2f, 1, 0),
                (9, 1.6f, 1, 0),
            }
        )
        {
            Step(speed / 64);
            Assert.That(
                new[] { sound.driveAudioSource!.pitch, sound.driveAudioSource.volume, sound.idleAudioSource!.volume },
                Is.EqualTo(new[] { pitch, drive, idle }).Within(0.001f),
                $"{speed}"
            );
        }
        sound.transform.SetParent(null);
        RunFrames();
        Assert.That(sound.driveAudioSource!.volume + sound.idleAudioSource!.volume, Is.Zero);
    }
}
