namespace Engine.Sounds;

public enum FilterKind
{
    Low,
    High,
    Band,
}

/// <summary>A low-pass, high-pass or band-pass filter.</summary>
public sealed class Filter
{
    public FilterKind kind;

    /// <summary>Cutoff frequency in hertz.</summary>
    public float pitch = 1000;

    /// <summary>The frequency it glides to; 0 keeps it.</summary>
    public float toPitch;

    /// <summary>Time constant of the glide in seconds: two thirds are done by then.</summary>
    public float glide = 0.05f;

    /// <summary>Resonance at the cutoff frequency.</summary>
    public float ring = 0.7f;

    internal void Run(Span<float> samples)
    {
        const int steps = 16; // samples between updates of the cutoff frequency
        float to = toPitch > 0 ? toPitch : pitch,
            way = pitch - to,
            nearer = MathF.Exp(-steps / (glide * Recording.rate));
        float damping = 1 / ring,
            first = 0,
            second = 0,
            bend = 0,
            gain = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            if (i % steps == 0)
            {
                bend = MathF.Tan(MathF.PI * Math.Clamp(to + way, 10, Recording.rate * 0.45f) / Recording.rate);
                gain = 1 / (1 + bend * (bend + damping));
                way *= nearer;
            }
            float high = (samples[i] - (damping + bend) * first - second) * gain;
            float band = bend * high + first,
                low = bend * band + second;
            first = bend * high + band;
            second = bend * band + low;
            samples[i] = kind switch
            {
                FilterKind.Low => low,
                FilterKind.High => high,
                _ => band * damping,
            };
        }
    }
}
