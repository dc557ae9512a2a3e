namespace Engine;

/// <summary>Many small things that fly. Data and a start time only: the particles themselves live in the window.</summary>
public class ParticleSystem : Component
{
    public float duration = 1, rate = 10;
    public bool loop, playOnStart = true;
    public int burst;
    public FloatRange lifetime = new(1, 1), speed = new(1, 1);
    public Color color = Color.white;
    public AnimationCurve? size;
    public Material? material;

    public double startTime { get; private set; } = double.NegativeInfinity;
    public double stopTime { get; private set; } = double.PositiveInfinity;
    public bool isPlaying => Time.time < Math.Min(stopTime, loop ? double.PositiveInfinity : startTime + duration);

    public void Play() => (startTime, stopTime) = (Time.time, double.PositiveInfinity);

    /// <summary>Ends the flow; what flies already goes on.</summary>
    public void Stop() => stopTime = Time.time;

    protected internal override void OnEnable() { if (playOnStart) Play(); }
}
