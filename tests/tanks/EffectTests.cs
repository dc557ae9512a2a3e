using Game;

namespace Tests.OfTanks;

public class EffectTests : EngineTest
{
    [Test]
    public void AnEffectHiddenWithItsTankReturnsToItsPool()
    {
        using var content = new ContentOnDisk(
            ("Effects/Flash.sheet", "template Flash\n  + ParticleSystemEffect\n  + ParticleSystem  duration=1")
        );
        var tank = new SceneObject("Tank");
        var flash = EffectsManager.instance.CreateEffect(0)!;
        flash.transform.SetParent(tank.transform);
        tank.SetActive(false);
        Assert.That(flash.transform.parent, Is.Null);
        Assert.That(EffectsManager.instance.CreateEffect(0), Is.SameAs(flash));
        RunFrames(63);
        Assert.That(flash.isActive);
        RunFrames(2);
        Assert.That(flash.isActive, Is.False);
    }
}
