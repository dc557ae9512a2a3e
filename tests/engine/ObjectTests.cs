using Engine;
using NUnit.Framework;

namespace Tests.OfEngine;

public sealed class ObjectTests : EngineTest
{
    [Test]
    public void ADestroyedObjectEqualsNullAtOnce()
    {
        var tank = new SceneObject("Tank");
        var gun = new SceneObject("Gun", tank.transform);
        SceneObject.Destroy(tank);
        Assert.That((tank == null, gun == null, gun.IsGone()), Is.EqualTo((true, true, true)));
    }
}
