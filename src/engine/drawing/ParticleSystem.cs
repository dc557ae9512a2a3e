using System.Numerics;

namespace Engine;

/// <summary>How flat particles are oriented.</summary>
public enum Facing
{
    Camera,

    /// <summary>Lies flat on the floor below.</summary>
    Floor,

    /// <summary>Lies flat at its own height.</summary>
    Flat,

    /// <summary>Stretched along the direction of flight, and turned about it towards the camera.</summary>
    Along,
}

/// <summary>
/// A particle emitter. It holds only settings and a start time: the window computes each particle from its age, and a
/// server still knows how long it plays.
/// </summary>
public class ParticleSystem : Component, IListed
{
    // Emission
    public float delay;
    public float duration = 1;

    /// <summary>Particles a second.</summary>
    public float rate;

    /// <summary>The number emitted at once at the start, and at each start of a loop.</summary>
    public int burst;
    public bool loop;
    public bool playOnStart = true;
    public FloatRange lifetime = new(1, 1);

    // Movement
    /// <summary>The mean direction, in local space.</summary>
    public Vector3 direction = Vector3.UnitY;

    /// <summary>The angle in degrees within which directions vary, half of it to each side.</summary>
    public float spread = 360;

    /// <summary>Directions are evenly spaced, not random.</summary>
    public bool even;

    /// <summary>How far from the emitter each particle starts, in units.</summary>
    public FloatRange distance;
    public FloatRange speed;

    /// <summary>Slows down to a stop over its lifetime.</summary>
    public bool slows;

    /// <summary>Initial upward speed.</summary>
    public FloatRange lift;

    /// <summary>Downward acceleration; particles stop at the floor.</summary>
    public float gravity;

    /// <summary>Simulates in world space: particles stay behind when the emitter moves.</summary>
    public bool inWorld;

    // Looks
    public FlatShape shape;

    /// <summary>Draws these meshes in turn instead of the flat shape.</summary>
    public Mesh[] meshes = [];
    public Facing facing;

    /// <summary>Size in units over the lifetime from 0 to 1; null: always 1.</summary>
    public AnimationCurve? size;

    /// <summary>Random factor for the size of each particle.</summary>
    public FloatRange variety = new(1, 1);

    /// <summary>Length / width.</summary>
    public float length = 1;
    public Color color = Color.white;

    /// <summary>Alpha over the lifetime from 0 to 1; null: fades out linearly.</summary>
    public AnimationCurve? alpha;

    /// <summary>Initial rotation in degrees.</summary>
    public FloatRange turn;

    /// <summary>Rotation in degrees a second; meshes tumble about all axes.</summary>
    public FloatRange spin;

    /// <summary>Null draws flat shapes additively. Meshes need a material.</summary>
    public Material? material;

    /// <summary>The material whose colours meshes fade to.</summary>
    public Material? endMaterial;

    /// <summary>Start and end of that fade, in the lifetime from 0 to 1.</summary>
    public FloatRange change = new(0, 1);

    public double startTime { get; private set; } = double.NegativeInfinity;
    public double stopTime { get; private set; } = double.PositiveInfinity;

    /// <summary>Still emits particles.</summary>
    public bool isPlaying =>
        !double.IsInfinity(startTime) && Time.time < Math.Min(stopTime, loop ? double.PositiveInfinity : startTime + delay + duration);

    /// <summary>The window's particle state.</summary>
    internal object? view;
    int IListed.slot { get; set; } = -1;
    internal static readonly List<ParticleSystem> active = [];
    private static readonly List<ParticleSystem> _family = [];

    /// <summary>Restarts this system and all below it.</summary>
    public void Play()
    {
        sceneObject.GetComponentsBelow(_family);
        foreach (var system in _family)
        {
            system.startTime = Time.time;
            system.stopTime = double.PositiveInfinity;
        }
        _family.Clear();
    }

    /// <summary>
    /// Lets a looping system emit for its duration from now on. Unlike <see cref="Play"/> it keeps the living particles, so it may be
    /// called in every frame.
    /// </summary>
    public void Prolong()
    {
        if (!isPlaying)
            Play();
        stopTime = Time.time + duration;
    }

    /// <summary>Stops emitting, also in all systems below; existing particles live on.</summary>
    public void Stop()
    {
        sceneObject.GetComponentsBelow(_family);
        foreach (var system in _family)
            system.stopTime = Math.Min(system.stopTime, Time.time);
        _family.Clear();
    }

    protected internal override void OnEnable()
    {
        if (playOnStart)
        {
            startTime = Time.time;
            stopTime = double.PositiveInfinity;
        }
        active.Enlist(this);
    }

    protected internal override void OnDisable() => active.Delist(this);
}
