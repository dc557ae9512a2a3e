/*
 * Fills a scene with synthetic objects whose components do almost nothing, so that the printed
 * times are the engine's own: callbacks, triggers, routines, casts and matrices. The Make methods
 * enter tanks, projectiles and drawn transforms in static lists, which MoveTanks, CastForTanks,
 * MoveProjectiles and ReadMatrices walk through. RunFrame joins these with Frame.Run, and Run then
 * measures the pieces one by one. The order in Run matters, because each figure covers whatever
 * has been made up to then.
 */
using System.Numerics;
using Engine;
using Game;

namespace Bench;

/// <summary>
/// The engine's share of a full match: tanks of thirty objects each, projectiles, scenery, triggers, and pools of inactive
/// objects, without any game logic.
/// </summary>
internal static class EngineBench
{
    private const int tankCount = 80;
    private const int projectileCount = 300;
    private const int sceneryCount = 2000;
    private const int volumeCount = 60;
    private const int pickupCount = 300;
    private const int idleCount = 3000;

    private static readonly RandomGenerator _random = new(2);
    private static readonly List<Transform> _drawn = [];
    private static readonly List<(Transform body, Transform turret, Vector2 home)> _tanks = [];
    private static readonly List<(Transform transform, Vector2 home)> _projectiles = [];
    private static readonly int _wallsAndTanks = Layers.Mask(Layers.wall, Layers.localTank);
    private static readonly Hit[] _hits = new Hit[10];

    /// <summary>
    /// Only MoveTanks advances it. MoveProjectiles derives its positions from the same count, so
    /// RunFrame calls it after MoveTanks.
    /// </summary>
    private static int _frame;
    private static float _sum; // keeps the compiler from optimising the reads away

    public static void Run()
    {
        Physics.meets[Layers.area] = Layers.Mask(Layers.localTank);
        for (int i = 0; i < sceneryCount; i++)
            MakeScenery(isWall: i % 2 == 0);
        for (int i = 0; i < volumeCount + pickupCount; i++)
            MakeTrigger(radius: i < volumeCount ? 4 : 0.4f);
        for (int i = 0; i < tankCount; i++)
            MakeTank();
        for (int i = 0; i < projectileCount; i++)
            MakeProjectile();
        StartRoutines(200);
        Measurement.Print("frame", RunFrame);
        // Idle objects come only after the first measurement, so the difference between the two
        // frame figures is what 3000 inactive objects cost. The partial figures below are taken
        // with them in place and belong to the second.
        for (int i = 0; i < idleCount; i++)
            MakeIdle();
        Measurement.Print($"frame with {idleCount} idle objects in pools", RunFrame);
        Measurement.Print("  of it callbacks, triggers and routines", static () => Frame.Run(1 / 60.0));
        Measurement.Print(
            "  of it moving tanks, reading all matrices",
            static () =>
            {
                MoveTanks();
                ReadMatrices();
            }
        );
        Measurement.Print(
            "  of it projectiles and casts",
            static () =>
            {
                CastForTanks();
                MoveProjectiles();
            }
        );
        Measurement.Print(
            "hide and show a tank",
            static () =>
            {
                // Hiding and showing in one call leaves the tank active again, so each repetition
                // starts from the same state; the figure covers both.
                _tanks[0].body.sceneObject.SetActive(false);
                _tanks[0].body.sceneObject.SetActive(true);
            }
        );
        GC.KeepAlive(_sum);
    }

    private static void RunFrame()
    {
        MoveTanks();
        CastForTanks();
        MoveProjectiles();
        Frame.Run(1 / 60.0);
        ReadMatrices();
    }

    private static void MoveTanks()
    {
        _frame++;
        foreach (var (body, turret, home) in _tanks)
        {
            // The tank sways by up to one unit about its home, a full swing taking about 126
            // frames (2π / 0.05). The turret hangs below the body, so in the world it turns by
            // 0.01 + 0.03 = 0.04 radians a frame.
            body.localPosition = new(home.X + MathF.Sin(_frame * 0.05f), home.Y, 0);
            body.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, _frame * 0.01f);
            turret.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, _frame * 0.03f);
        }
    }

    private static void CastForTanks()
    {
        // Casts start from the home, not from the swaying position, so the same 160 casts (80
        // tanks, two passes) are made in each frame.
        foreach (var (_, _, home) in _tanks)
            for (int pass = 0; pass < 2; pass++)
                _sum += Physics.CircleCast(home, 0.85f, Vector2.UnitX, 0.1f, Layers.Mask(Layers.wall), _hits);
    }

    private static void MoveProjectiles()
    {
        foreach (var (transform, home) in _projectiles)
        {
            _sum += Physics.CircleCast(home, 0.1f, Vector2.UnitY, 0.4f, _wallsAndTanks, _hits);
            // The remainder is taken before the product: the projectile climbs by 0.3 a frame,
            // from 0 to 17.7 above its home, and then jumps back.
            transform.localPosition = new(home.X, home.Y + _frame % 60 * 0.3f, 0);
        }
    }

    private static void ReadMatrices()
    {
        foreach (var transform in _drawn)
            _sum += transform.worldMatrix.M41;
    }

    private static void MakeScenery(bool isWall)
    {
        var scenery = Make("Scenery", null, Layers.wall);
        scenery.transform.localPosition = GetPlace();
        scenery.AddComponent<Silent>();
        Draw(scenery);
        // Only every second object gets a collider, so 1000 of the 2000 can be hit, though all lie
        // on the wall layer.
        if (isWall)
            scenery.AddComponent<EdgeCollider>().path = [default, new(1, 0.5f)];
    }

    private static void MakeTrigger(float radius)
    {
        var trigger = Make("Trigger", null, Layers.area);
        trigger.transform.localPosition = GetPlace();
        var collider = trigger.AddComponent<CircleCollider>();
        collider.isTrigger = true;
        collider.radius = radius;
        trigger.AddComponent<Listening>();
    }

    /// <summary>
    /// Makes thirty objects: the tank, two hit circles, avatar, turret, 12 parts and 13 marks.
    /// Changing a count here changes the load that the figures stand for.
    /// </summary>
    private static void MakeTank()
    {
        var tank = Make("Tank", null);
        tank.AddComponent<Body>();
        for (int i = 0; i < 8; i++)
            tank.AddComponent<Updating>();
        for (int i = 0; i < 4; i++)
            tank.AddComponent<UpdatingLate>();
        // The same circle lies on two layers. Of these, the projectiles' mask and the triggers
        // name localTank alone, so a tank is met once, not twice.
        foreach (int layer in new[] { Layers.remoteTank, Layers.localTank })
            Make("Hit", tank.transform, layer).AddComponent<CircleCollider>().radius = 0.85f;
        var avatar = Make("Avatar", tank.transform).transform;
        var turret = Make("Turret", avatar).transform;
        for (int i = 0; i < 12; i++)
            Draw(Make("Part", i % 2 == 0 ? avatar : turret));
        for (int i = 0; i < 13; i++)
            Make("Mark", turret).AddComponent<Silent>();
        var home = GetPlace();
        _tanks.Add((tank.transform, turret, home.AsVector2()));
    }

    private static void MakeProjectile()
    {
        var projectile = Make("Projectile", null);
        for (int i = 0; i < 4; i++)
            projectile.AddComponent<Silent>();
        projectile.AddComponent<Updating>();
        Draw(Make("Model", projectile.transform));
        Draw(Make("Trail", projectile.transform));
        var home = GetPlace();
        _projectiles.Add((projectile.transform, home.AsVector2()));
    }

    private static void MakeIdle()
    {
        var idle = Make("Idle", null);
        idle.AddComponent<Updating>();
        idle.AddComponent<UpdatingLate>();
        idle.AddComponent<CircleCollider>();
        idle.SetActive(false);
    }

    private static void StartRoutines(int count)
    {
        // All routines share one host and start together, so they fall due together, about every
        // 30 frames of 1/60 s.
        var host = Make("Host", null).AddComponent<Silent>();
        for (int i = 0; i < count; i++)
            host.StartRoutine(WaitAgainAndAgain());

        static IEnumerator<Wait> WaitAgainAndAgain()
        {
            while (true)
                yield return Wait.Seconds(0.5f);
        }
    }

    private static SceneObject Make(string name, Transform? parent, int layer = 0) => new(name, parent) { layer = layer };

    /// <summary>
    /// Draws nothing: it enters the transform in the list whose world matrices ReadMatrices reads,
    /// as a renderer would.
    /// </summary>
    private static void Draw(SceneObject sceneObject)
    {
        sceneObject.AddComponent<Silent>();
        _drawn.Add(sceneObject.transform);
    }

    /// <summary>
    /// The generator has a fixed seed, so places repeat from run to run as long as the Make calls
    /// keep their order and number.
    /// </summary>
    private static Vector3 GetPlace() => new(_random.Range(-50f, 50f), _random.Range(-50f, 50f), 0);

    private sealed class Silent : Component;

    private sealed class Updating : Component
    {
        public int calls;

        protected internal override void OnUpdate() => calls++;
    }

    private sealed class UpdatingLate : Component
    {
        public int calls;

        protected internal override void OnLateUpdate() => calls++;
    }

    private sealed class Listening : Component
    {
        /// <summary>
        /// Colliders now within the trigger: each exit takes back one enter.
        /// </summary>
        public int inside;

        protected internal override void OnColliderEnter(Collider other) => inside++;

        protected internal override void OnColliderExit(Collider other) => inside--;
    }
}
