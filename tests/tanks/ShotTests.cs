using System.Numerics;
using Game;
using Utilities;

namespace Tests.OfTanks;

/// <summary>What shots meet on their way.</summary>
public class ShotTests
{
    /// <summary>Aims ahead of the tank that it sees, and shoots without a pause.</summary>
    private sealed class Gunner : Component
    {
        private const float shotSpeed = 10;

        private Vector2 _lastPlace;

        protected internal override void OnUpdate()
        {
            if (Driver.tank is not { } tank) return;
            var target = TankMatch.GetTank(2).localPosition;
            var velocity = (target - _lastPlace) / Time.deltaTime;
            _lastPlace = target;
            Driver.instance.aim = ProjectileIntersection.CalculateAimDirection(
                new(tank.localPosition, 0), new(target, 0), new(velocity, 0), default, shotSpeed, 0);
            Driver.instance.fires = true;
        }
    }

    private static int _hits;

    [Test]
    public void PlayersHitWhatTheySee()
    {
        int atOnce = CountHits(delay: 0), late = CountHits(delay: 0.075);
        Assert.That(atOnce, Is.GreaterThan(25));
        Assert.That(late, Is.AtLeast(0.9 * atOnce));
    }

    private static int CountHits(double delay)
    {
        using var match = new GunMatch(clients: 2, delay, jitter: delay > 0 ? 0.02 : 0, loss: delay > 0 ? 0.02f : 0);
        match.tanks.server.Run(static () =>
        {
            _hits = 0;
            PlayerTank.onTankDamagedServer -= CountHit;
            PlayerTank.onTankDamagedServer += CountHit;
        });
        match.tanks.clients[0].Run(static () => { new SceneObject("Gunner").AddComponent<Gunner>(); });
        for (int i = 0; i < 20; i++)
        {
            match.tanks.clients[1].Run(i, static i => { Driver.instance.move = i % 2 == 0 ? Vector2.UnitY : -Vector2.UnitY; });
            match.tanks.Advance(seconds: 1);
        }
        return match.tanks.server.Run(static () => _hits);
    }

    private static void CountHit(PlayerTank tank, TankPlayer.TankPlayerReference shooter)
    {
        _hits++;
        tank.ResetHealthAndShields();
    }
}
