using System.Numerics;
using Tank = Game.Avatar.Tank;

namespace Tests.OfTanks;

public class AvatarTests : EngineTest
{
    private const string look = """
        asset Tin : Material
        template Look
          + Avatar.Tank         lights=[Lamp]
          + TankMovementWalker
          Hull
            + MeshRenderer
          Gun
            + MeshRenderer      materials=[Tin]
          Lamp
        """;

    private readonly Material _skin = new();
    private readonly Material _flash = new();
    private readonly Material _burnt = new();
    private ContentOnDisk _content = null!;
    private Tank _avatar = null!;

    [SetUp]
    public void PutATank()
    {
        _content = new(("look.sheet", look));
        Tank.LoadTankAvatars();
        _avatar = GetAvatar();
        _avatar.Initialize(_skin);
        _avatar.transform.SetParent(new SceneObject("Tank").transform);
    }

    [TearDown]
    public void Clear()
    {
        Tank.UnloadTankAvatars();
        _content.Dispose();
    }

    private static Tank GetAvatar() => Tank.GetAvatar(Resources.Load<Tank>("Look"))!;

    private Material?[] GetMaterials()
    {
        var renderers = new List<MeshRenderer>();
        _avatar.sceneObject.GetComponentsBelow(renderers);
        return [.. renderers.Select(static renderer => renderer.material)];
    }

    [Test]
    public void TheHitFlashLastsUntilTheLatestHitEnds()
    {
        _avatar.Damage(_flash, 0.3f);
        RunFrames(10);
        _avatar.Damage(_flash, 0.3f);
        RunFrames(18);
        Assert.That(GetFlash(), Is.GreaterThan(0));
        RunFrames(4);
        Assert.That(GetFlash(), Is.Zero);
        _avatar.Damage(_flash, 0.3f);
        _avatar.invisible = true;
        _avatar.Damage(_flash, 0.3f);
        _avatar.invisible = false;
        Assert.That(GetFlash(), Is.Zero, "nor does it come back when the tank was hidden meanwhile");
    }

    [Test]
    public void SeveralHitsAtOnceFlashAsBrightAsOne()
    {
        for (int pellet = 0; pellet < 5; pellet++)
            _avatar.Damage(_flash, 0.3f);
        Assert.That(GetFlash(), Is.EqualTo(_flash.color.a).Within(0.001));
    }

    /// <summary>The opacity of the hit flash.</summary>
    private float GetFlash() => GetMaterials()[0]!.GetColor(ShaderProperty.flash).a;

    [Test]
    public void AWreckStaysForTenSecondsAndIsThenReset()
    {
        _avatar.invisible = true;
        _avatar.transform.localScale = new(0.5f);
        _avatar.Explode(_burnt);
        Assert.That((_avatar.isActive, _avatar.transform.parent), Is.EqualTo((true, (Transform?)null)));
        Assert.That(GetMaterials(), Is.All.SameAs(_burnt));
        Assert.That(_avatar.transform.localScale.Z, Is.LessThan(_avatar.transform.localScale.X / 2), "flat enough to be driven over");
        Assert.That(_avatar.lights[0].activeSelf, Is.False);
        RunFrames(10 * 64 - 2);
        Assert.That(_avatar.isActive);
        RunFrames(4);
        Assert.That(_avatar.isActive, Is.False);
        Assert.That(GetAvatar(), Is.SameAs(_avatar));
        Assert.That(_avatar.lights[0].activeSelf);
        Assert.That(
            (_avatar.transform.localScale, GetMaterials()[0], GetMaterials()[1]!.name),
            Is.EqualTo((Vector3.One, (Material?)null, "Tin"))
        );
    }
}
