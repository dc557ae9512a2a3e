using System.Numerics;

namespace Engine;

/// <summary>How flat shapes stand in the world.</summary>
public enum Facing
{
    Camera,

    /// <summary>Flat on the floor below them.</summary>
    Floor,

    /// <summary>Flat at their own height.</summary>
    Flat,

    /// <summary>Stretched along their way, and turned towards the camera round it.</summary>
    Along,
}

/// <summary>
/// Many small things that fly. Data and a start time only: the particles themselves live in the window, which works out
/// each one from its age. So a server that draws nothing still knows when the play ends.
/// </summary>
public class ParticleSystem : Component, IListed
{
    // When they come.
    public float delay;
    public float duration = 1;
    public float rate;

    /// <summary>How many come at once at the beginning, and again each time a looping system begins anew.</summary>
    public int burst;
    public bool loop;
    public bool playOnStart = true;
    public FloatRange lifetime = new(1, 1);

    // Where they go.
    /// <summary>The middle of their ways, in the system's own space; they spread round it by half the angle to each side.</summary>
    public Vector3 direction = Vector3.UnitY;
    public float spread = 360;

    /// <summary>Spaced evenly round the circle, not by chance.</summary>
    public bool even;

    /// <summary>Where on its way each begins, in units.</summary>
    public FloatRange distance;
    public FloatRange speed;

    /// <summary>Loses its speed over its life: fast in, slow out.</summary>
    public bool slows;

    /// <summary>Speed away from the floor, and what pulls it back; nothing falls below the floor.</summary>
    public FloatRange lift;
    public float gravity;

    /// <summary>Stays where it came out while the system moves on.</summary>
    public bool inWorld;

    // What they look like.
    public FlatShape shape;

    /// <summary>Solid things in place of the flat shape; each particle takes the next one.</summary>
    public Mesh[] meshes = [];
    public Facing facing;

    /// <summary>Units over its life from 0 to 1; none: one unit throughout.</summary>
    public AnimationCurve? size;

    /// <summary>A factor for each one's size.</summary>
    public FloatRange variety = new(1, 1);

    /// <summary>How many times longer than wide, along its way or its upper side.</summary>
    public float length = 1;
    public Color color = Color.white;

    /// <summary>How well it shows over its life; none: it fades evenly.</summary>
    public AnimationCurve? alpha;

    /// <summary>Degrees at birth and degrees a second. Solid things tumble about all axes.</summary>
    public FloatRange turn;
    public FloatRange spin;

    /// <summary>None: added light for flat shapes. Solid things need one.</summary>
    public Material? material;

    /// <summary>What the paints of solid things turn into, and from when to when in their life from 0 to 1.</summary>
    public Material? endMaterial;
    public FloatRange change = new(0, 1);

    public double startTime { get; private set; } = double.NegativeInfinity;
    public double stopTime { get; private set; } = double.PositiveInfinity;

    /// <summary>The system still puts out particles.</summary>
    public bool isPlaying => Time.time < Math.Min(stopTime, loop ? double.PositiveInfinity : startTime + delay + duration);

    /// <summary>What the window remembers of it.</summary>
    internal object? view;
    int IListed.slot { get; set; } = -1;
    internal static readonly List<ParticleSystem> active = [];
    private static readonly List<ParticleSystem> _family = [];

    /// <summary>Begins anew, with all systems below it.</summary>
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

    /// <summary>Ends the flow, here and in all systems below it; what flies already goes on.</summary>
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
