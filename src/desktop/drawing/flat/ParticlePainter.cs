/*
 * Works out where the living particles of the active systems are at the current time, and turns
 * them into quads or into a list of meshes. CollectSolids and CollectFlat split the systems by
 * whether they have meshes, and both go through Paint, which lists the emitted particles and
 * computes each from its number and age. Systems in world space keep the places of emission in a
 * WorldSpaceParticles object stored on the system; the others use the system's present transform.
 * The random values are drawn again from the particle's number each time, so nothing else has to
 * be remembered.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>A particle with a mesh, which may fade from one material's paints to another's.</summary>
internal readonly record struct SolidParticle(Matrix4x4 world, Mesh mesh, Material material, Material? endMaterial, float share)
{
    public Bounds bounds => Renderer.InWorld(mesh.bounds, world);
}

/// <summary>Computes each particle from its age. Nothing is simulated, so the frame rate makes no difference.</summary>
internal sealed class ParticlePainter
{
    /// <summary>Particles with gravity come to rest this far above the floor.</summary>
    private const float restingHeight = 0.12f;

    /// <summary>
    /// Scratch list, refilled for each system and also lent to WorldSpaceParticles.Follow as its
    /// buffer.
    /// </summary>
    private readonly List<EmittedParticle> _emitted = [];
    private readonly List<SolidParticle> _solids = [];

    /// <summary>
    /// A view into the list itself, so it must not be held across the next CollectSolids.
    /// </summary>
    public ReadOnlySpan<SolidParticle> solids => CollectionsMarshal.AsSpan(_solids);

    /// <summary>Particles with a mesh. They are collected before the shadow map is drawn, because they cast shadows.</summary>
    public void CollectSolids(int layers)
    {
        _solids.Clear();
        foreach (var system in ParticleSystem.active)
            if (system.meshes.Length > 0 && (layers >> system.sceneObject.layer & 1) != 0)
                Paint(system, null);
    }

    public void CollectFlat(int layers, FlatPainter flat)
    {
        foreach (var system in ParticleSystem.active)
            if (system.meshes.Length == 0 && (layers >> system.sceneObject.layer & 1) != 0)
                Paint(system, flat);
    }

    private void Paint(ParticleSystem system, FlatPainter? flat)
    {
        if (system.inWorld)
        {
            var places = (WorldSpaceParticles)(system.view ??= new WorldSpaceParticles());
            // Follow returns at once if the time has not changed, so painting the same system for
            // several views in a frame adds no particle twice.
            places.Follow(system, _emitted);
            foreach (var (emitted, at) in places.living)
                Paint(system, emitted, at, flat);
            return;
        }
        _emitted.Clear();
        // Nothing emitted longer ago than the longest lifetime can still be alive: with lifetimes
        // of 2 to 3 seconds at time 10, only emissions after 7 are listed.
        ParticleEmission.List(system, Time.time - system.lifetime.max, Time.time, _emitted);
        if (_emitted.Count == 0)
            return;
        var place = system.transform.worldMatrix;
        foreach (var emitted in _emitted)
            Paint(system, emitted, place, flat);
    }

    private void Paint(ParticleSystem system, EmittedParticle emitted, in Matrix4x4 place, FlatPainter? flat)
    {
        // The order of the draws below fixes which value each property gets. It must be the same
        // in every frame of a particle's life, or the particle would jump.
        var random = new ParticleRandom(emitted.number);
        float life = random.Between(system.lifetime),
            age = (float)(Time.time - emitted.time);
        // The list reaches back by the longest lifetime, so particles with a shorter one are
        // dropped here. This also keeps a life of 0 out of the division below.
        if (age < 0 || age >= life)
            return;
        float share = age / life;

        float size = (system.size?.Evaluate(share) ?? 1) * random.Between(system.variety) * ScaleOf(place);
        var way = Way(system, emitted.number, ref random);
        float rise = random.Between(system.lift);
        var local = way * (random.Between(system.distance) + Travelled(system, random.Between(system.speed), age, life));
        var at = Vector3.Transform(local, place);
        // Lift and gravity act along the world's vertical, after the transform, and up is negative
        // Z. With a rise of 2, a gravity of 10 and an age of 0.2, the particle is 0.4 - 0.2 = 0.2
        // higher.
        at.Z -= rise * age - system.gravity * age * age / 2;
        if (system.gravity > 0)
            at.Z = MathF.Min(at.Z, -restingHeight);
        float angle = float.DegreesToRadians(random.Between(system.turn) + random.Between(system.spin) * age);
        if (flat is null)
            AddSolid(system, emitted.number, at, size, angle, share, place);
        else
            AddFlat(system, flat, at, Vector3.TransformNormal(way, place) - new Vector3(0, 0, rise * 0.1f), size, angle, share);
    }

    private static void AddFlat(ParticleSystem system, FlatPainter flat, Vector3 at, Vector3 way, float size, float angle, float share)
    {
        var color = system.color;
        // Without an alpha curve the particle fades evenly to nothing over its life.
        color.a *= system.alpha?.Evaluate(share) ?? 1 - share;
        // Floor and camera shapes are oriented by the turn and spin angle; the others keep the
        // direction of flight.
        if (system.facing == Facing.Floor)
            way = new(-MathF.Sin(angle), MathF.Cos(angle), 0);
        else if (system.facing == Facing.Camera)
            way = flat.Upwards(angle);
        flat.Add(system.shape, system.facing, at, way, size, size * system.length, color, system.material);
    }

    private void AddSolid(ParticleSystem system, int number, Vector3 at, float size, float angle, float share, in Matrix4x4 place)
    {
        if (system.material is null || size <= 0.005f)
            return;
        // Without spin the mesh only turns about the vertical. Otherwise it tumbles about two
        // axes, with the number as an offset in radians, so that neighbours don't tumble in step.
        var turn = system.spin is { min: 0, max: 0 }
            ? Matrix4x4.CreateRotationZ(angle)
            : Matrix4x4.CreateRotationX(angle) * Matrix4x4.CreateRotationY(angle * 0.78f + number);
        var world = Matrix4x4.CreateScale(size) * turn;
        world.Translation = at;
        // How far the material has changed: with a change from 0.2 to 0.6, a share of 0.4 gives
        // 0.5. The lower limit avoids a division by zero when both ends are equal.
        float changed = Math.Clamp((share - system.change.min) / MathF.Max(0.001f, system.change.max - system.change.min), 0, 1);
        _solids.Add(new(world, system.meshes[number % system.meshes.Length], system.material, system.endMaterial, changed));
    }

    private static Vector3 Way(ParticleSystem system, int number, ref ParticleRandom random)
    {
        // An even burst of 4 gets the shares 0.125, 0.375, 0.625 and 0.875, which a spread of 360
        // turns into -135, -45, 45 and 135 degrees. Otherwise a draw is taken through the
        // reference, so that the caller's next draw differs.
        float share = system.even ? (number % Math.Max(1, system.burst) + 0.5f) / Math.Max(1, system.burst) : random.Next();
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians((share - 0.5f) * system.spread));
        var middle = system.direction;
        return new(middle.X * cos - middle.Y * sin, middle.X * sin + middle.Y * cos, middle.Z);
    }

    private static float Travelled(ParticleSystem system, float speed, float age, float life)
    {
        if (!system.slows)
            return speed * age;
        // The speed falls with the square of the life left, and this is its integral. At speed 6
        // and life 2 the particle covers 3.5 by age 1 and 4 in all, a third of the unslowed 12.
        float left = 1 - age / life;
        return speed * life / 3 * (1 - left * left * left);
    }

    /// <summary>
    /// Measures the X axis alone, so it stands for the whole scale only if that is uniform.
    /// </summary>
    private static float ScaleOf(in Matrix4x4 place) => new Vector3(place.M11, place.M12, place.M13).Length();
}
