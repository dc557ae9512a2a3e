namespace Engine.Sounds;

public enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
}

/// <summary>An oscillator with a steady or gliding pitch.</summary>
public sealed class Tone : SoundPart
{
    public Wave wave;
    public float pitch = 440;

    /// <summary>The pitch it glides to; 0 keeps it.</summary>
    public float toPitch;

    /// <summary>Time constant of the glide in seconds: two thirds are done by then.</summary>
    public float glide = 0.05f;

    /// <summary>Vibrato frequency in hertz.</summary>
    public float trembles = 5;

    /// <summary>Vibrato depth, as a fraction of the pitch.</summary>
    public float trembling;

    /// <summary>Adds a second oscillator, higher by this fraction; 0 adds none.</summary>
    public float detune;

    private protected override void Fill(Span<float> samples, float factor, RandomGenerator random)
    {
        double phase = 0,
            secondPhase = 0.3;
        float from = pitch * factor,
            to = (toPitch > 0 ? toPitch : pitch) * factor,
            way = from - to;
        float nearer = MathF.Exp(-1 / (glide * Recording.rate)),
            tremble = MathF.Tau * trembles / Recording.rate;
        for (int i = 0; i < samples.Length; i++)
        {
            float step = (to + way) * (1 + trembling * MathF.Sin(i * tremble)) / Recording.rate;
            way *= nearer;
            samples[i] = Get((float)phase, step);
            phase = (phase + step) % 1;
            if (detune == 0)
                continue;
            samples[i] = (samples[i] + Get((float)secondPhase, step)) / 2;
            secondPhase = (secondPhase + step * (1 + detune)) % 1;
        }
    }

    private float Get(float phase, float step) =>
        wave switch
        {
            Wave.Sine => MathF.Sin(phase * MathF.Tau),
            Wave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
            Wave.Saw => 2 * phase - 1 - Soften(phase, step),
            _ => (phase < 0.5f ? 1 : -1) + Soften(phase, step) - Soften((phase + 0.5f) % 1, step),
        };

    /// <summary>Anti-aliasing (PolyBLEP): smooths the jump of a square or saw wave.</summary>
    private static float Soften(float phase, float step)
    {
        if (phase < step)
        {
            float share = phase / step;
            return share + share - share * share - 1;
        }
        if (phase > 1 - step)
        {
            float share = (phase - 1) / step;
            return share * share + share + share + 1;
        }
        return 0;
    }
}
