using System.Numerics;
using Engine;
using Game;
using Game.Settings;
using Utilities;
using Utilities.Networking;
using Component = Engine.Component;
using Random = Engine.Random;

namespace Bench;

/// <summary>
/// Lets every tank fight every other one, many times, and prints how long that takes and who wins: for whoever tunes guns.
/// The fighters keep their distance, sidestep, and aim ahead with a small error. They know nothing of speed or cover.
/// </summary>
internal static class DuelBench
{
    private const int fights = 40, framesPerSecond = 60, longestFight = 90;
    private const float arrival = 1.4f;

    public static void Run()
    {
        App.Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        Scenes.Load("Game");
        Frame.Run(0);
        Fighter[] fighters = [new SceneObject("Left").AddComponent<Fighter>(), new SceneObject("Right").AddComponent<Fighter>()];
        for (int i = 0; i < fighters.Length; i++)
        {
            TankPlayer.CreateLocalPlayer();
            Frame.Run(0);
            (fighters[i].player, fighters[i].opponent) = (TankPlayer.GetPlayer(i), fighters[1 - i]);
        }
        TankPlayerController.localPlayerController!.enabled = false;    // it takes the first one for its user

        var tanks = Tank.enabledTanks;
        var (seconds, wins) = (new double[tanks.Count, tanks.Count], new double[tanks.Count, tanks.Count]);
        for (int a = 0; a < tanks.Count; a++)
            for (int b = a; b < tanks.Count; b++)
            {
                for (int fight = 0; fight < fights; fight++) Fight(fighters, [tanks[a], tanks[b]], ref seconds[a, b], ref wins[a, b]);
                (seconds[b, a], wins[b, a]) = (seconds[a, b], fights - wins[a, b]);
            }
        for (int a = 0; a < tanks.Count; a++)
        {
            var others = Enumerable.Range(0, tanks.Count).Where(b => b != a).ToArray();
            Console.WriteLine($"  {tanks[a].displayName,-10} wins {others.Average(b => wins[a, b]) / fights,4:P0} in {others.Average(b => seconds[a, b]) / fights,4:0.0} s, against "
                + string.Join(", ", others.Select(b => $"{tanks[b].displayName} {wins[a, b] / fights:P0}")));
        }
        Scenes.Load("");
    }

    private static void Fight(Fighter[] fighters, Tank[] tanks, ref double seconds, ref double wins)
    {
        for (int i = 0; i < fighters.Length; i++)
        {
            fighters[i].player.tankSettings = tanks[i];
            fighters[i].player.SpawnTank(i * 14 - 7, Random.Range(-2f, 2f), force: true);
        }
        RunFrames(arrival);
        double start = Time.time;
        while (fighters[0].tank != null && fighters[1].tank != null && Time.time < start + longestFight) Frame.Run(1.0 / framesPerSecond);
        seconds += Time.time - start;
        wins += fighters[0].tank == null ? 0 : fighters[1].tank == null ? 1 : 0.5;
        foreach (var fighter in fighters) fighter.player.tank.SelfDestruct();
        RunFrames(0.1f);
    }

    private static void RunFrames(float seconds)
    {
        for (int i = 0; i < seconds * framesPerSecond; i++) Frame.Run(1.0 / framesPerSecond);
    }

    [CallOrder(update: -80)]
    private sealed class Fighter : Component
    {
        private const float farthest = 8, reach = 8, largestError = 7;

        public TankPlayer player = null!;
        public Fighter opponent = null!;
        public PlayerTank? tank => PlayerTank.GetTankForReference(player.tank.tankId);

        private Vector2 _move;
        private float _error;
        private double _nextTurn;

        protected internal override void OnUpdate()
        {
            if (tank is not { } own || opponent.tank is not { } target) return;
            var gun = own.weaponCollection[0]!;
            var shot = (Projectile)gun.settings.projectileTemplate!;
            float speed = shot.fireVelocity.Evaluate(gun.GetMaximumHoldTime());
            float range = speed * shot.GetComponent<Game.ProjectileNodes.DestroyAfterTime>()!.destroyTime.Evaluate(0);
            var way = target.localPosition - own.localPosition;
            if (_nextTurn < Time.time) Turn(own.localPosition, way, MathF.Min(farthest, range * 0.65f));
            own.AddMoveInput(_move);
            own.AddAimInput(ProjectileIntersection.CalculateAimDirection(
                new(own.localPosition, 0), new(target.localPosition, 0), new(target.velocity, 0), default, speed, 0).OffsetDirection(_error));
            bool isReady = gun.settings.fireType == WeaponFireType.Release && gun.holdTime >= MathF.Max(gun.GetMaximumHoldTime(), gun.GetMaximumShotsChargeTime());
            own.SetFiringInput(way.Length() < range && !isReady);
        }

        private void Turn(Vector2 place, Vector2 way, float distance)
        {
            _nextTurn = Time.time + Random.Range(0.4f, 1.1f);
            _error = Random.Range(-largestError, largestError);
            var ahead = Vector2.Normalize(way);
            _move = ahead.Perpendicular() * (Random.Value() < 0.5f ? 1 : -1) + ahead * Math.Clamp((way.Length() - distance) / 3, -1, 1);
            if (place.Length() > reach) _move -= place / 4;
            _move = Maths.Normalize(_move);
        }
    }
}
