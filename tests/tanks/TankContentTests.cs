using System.Numerics;
using System.Reflection;
using Game.Settings;

namespace Tests.OfTanks;

/// <summary>The shipped tanks.</summary>
public class TankContentTests : EngineTest
{
    [Test]
    public void EveryTankHasStatsInRangeAndStraightMuzzles()
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        Assert.That(Tank.enabledTanks, Has.Count.AtLeast(9)); // values out of range would be logged as errors
        foreach (var tank in Tank.tanks)
        foreach (
            var avatar in tank
                .levelProgression.levels.SelectMany(static level => level.collections)
                .Select(static collection => collection.avatarTemplate)
                .Distinct()
        )
            CheckMuzzles(SceneObject.Copy(avatar));
        foreach (var tank in NPCTank.tanks)
            CheckMuzzles(SceneObject.Copy(tank.weaponCollection.avatarTemplate));
    }

    /// <summary>
    /// A server's frames take 33 ms, give or take a few. If a tank's place went out in every third one, a single lost packet would
    /// stop the tank on other screens.
    /// </summary>
    [Test]
    public void ATanksPlaceIsSentInEverySecondFrameOfAServer([Values(31, 33, 36)] int frameMS)
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        float interval = 1000 * Resources.Load<Game.PlayerTank>("NetworkWorldObjects/PlayerTank")!.transformUpdateInterval;
        Assert.That(interval, Is.GreaterThan(frameMS).And.LessThan(2 * frameMS));
    }

    /// <summary>Keys only give eight directions, and the arena's streets are two or three tanks wide.</summary>
    [TestCase(17), TestCase(50)]
    public void EveryTankRespondsToKeysAtOnceAndTurnsTightly(int stepMS)
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        foreach (var tank in Tank.enabledTanks)
        {
            var movement = SceneObject.Copy(tank.GetWeaponCollection(0, 0).avatarTemplate).movement;
            movement.transform = movement.sceneObject.transform;
            movement.stats = new();
            tank.SetStats(movement.stats, 0, 0);
            for (float angle = 0; angle < 360; angle += 45)
            {
                movement.transform.rotation = Quaternion.Identity;
                movement.velocity = default;
                var key = new Vector2(MathF.Sin(float.DegreesToRadians(angle)), MathF.Cos(float.DegreesToRadians(angle)));
                float way = movement.UpdateMovement(key, stepMS).Length(),
                    turn = MathF.Abs(movement.transform.up.X);
                Assert.That(way + turn, Is.GreaterThan(0.005), $"{tank.name} at rest, {angle} degrees");
            }
            Drive(movement, Vector2.UnitY, stepMS);
            Assert.That(Drive(movement, Vector2.UnitX, stepMS).Y, Is.LessThan(1.7), tank.name + " round a corner");
            Assert.That(Vector3.Distance(movement.transform.up, Vector3.UnitX), Is.LessThan(0.001), tank.name + " wobbles");
        }
    }

    /// <summary>Drives for two seconds, and returns the movement.</summary>
    private static Vector2 Drive(Game.TankMovement movement, Vector2 direction, int stepMS)
    {
        var way = Vector2.Zero;
        for (int time = 0; time < 2000; time += stepMS)
            way += movement.UpdateMovement(direction, stepMS);
        return way;
    }

    /// <summary>Muzzles are above the floor and point forwards. Animations must not move them: a server does not play these.</summary>
    private static void CheckMuzzles(Game.Avatar.Tank avatar)
    {
        Assert.That(avatar.movement, Is.Not.Null, avatar.name);
        foreach (var muzzle in avatar.weapons.SelectMany(static weapon => weapon.muzzles))
        {
            Assert.That(muzzle.transform.position.Z, Is.InRange(-2.7f, -0.2f), avatar.sceneObject.name);
            Assert.That(muzzle.transform.up.X, Is.Zero.Within(0.05), avatar.sceneObject.name + " shoots past the pointer");
            var before = muzzle.transform.position;
            var animation = muzzle.muzzleAnimation!;
            animation.Play();
            animation.state!.time = animation.clip!.length * 0.2f;
            animation.Sample();
            Assert.That(muzzle.transform.position, Is.EqualTo(before), avatar.sceneObject.name);
        }
    }
}
