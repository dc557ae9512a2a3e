using System.Reflection;
using Game.Settings;

namespace Tests.OfTanks;

/// <summary>The tanks as the game ships them.</summary>
public class TankContentTests : EngineTest
{
    [Test]
    public void EveryTankFitsIntoAMatch()
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        Assert.That(Tank.enabledTanks, Has.Count.AtLeast(9));   // numbers that do not travel would be logged
        foreach (var tank in Tank.tanks)
            foreach (var avatar in tank.levelProgression.levels.SelectMany(static level => level.collections).Select(static collection => collection.avatarTemplate).Distinct())
                CheckMuzzles(SceneObject.Copy(avatar));
        foreach (var tank in NPCTank.tanks) CheckMuzzles(SceneObject.Copy(tank.weaponCollection.avatarTemplate));
    }

    /// <summary>A server shows no clips, yet shots must begin at the same place there; and above the floor.</summary>
    private static void CheckMuzzles(Game.Avatar.Tank avatar)
    {
        Assert.That(avatar.movement, Is.Not.Null, avatar.name);
        foreach (var muzzle in avatar.weapons.SelectMany(static weapon => weapon.muzzles))
        {
            Assert.That(muzzle.transform.position.Z, Is.InRange(-1.5f, -0.2f), avatar.sceneObject.name);
            var (before, animation) = (muzzle.transform.position, muzzle.muzzleAnimation!);
            animation.Play();
            animation.state!.time = animation.clip!.length * 0.2f;
            animation.Sample();
            Assert.That(muzzle.transform.position, Is.EqualTo(before), avatar.sceneObject.name);
        }
    }
}
