namespace Engine.Sounds;

public enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
}

/// <summary>A steady or gliding tone.</summary>
public sealed class Tone : SoundPart
{
    public Wave wave;
    public float pitch = 440;

    /// <summary>Where it glides to, and the seconds in which two thirds of the way are done; 0 stays.</summary>
    public float toPitch;
    public float glide = 0.05f;

    /// <summary>Trembles so often a second, by this share of its pitch.</summary>
    public float trembles = 5;
    public float trembling;

    /// <summary>A second voice, higher by this share.</summary>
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

    /// <summary>Rounds the jump of a wave, which would otherwise ring at pitches of its own.</summary>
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
