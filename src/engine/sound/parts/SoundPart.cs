namespace Engine.Sounds;

/// <summary>
/// One part of a synthesized sound. Pitches are in hertz; in an instrument they are multiples of the note's.
/// </summary>
public abstract class SoundPart
{
    /// <summary>Start time in seconds.</summary>
    public float at;
    public float volume = 1;

    /// <summary>Seconds until it reaches full volume.</summary>
    public float attack = 0.001f;

    /// <summary>Seconds at full volume.</summary>
    public float hold;

    /// <summary>Seconds in which it fades to a thousandth.</summary>
    public float fade = 0.1f;

    /// <summary>In an instrument: holds as long as the note.</summary>
    public bool sustained;
    public Filter? filter;

    /// <summary>Distortion.</summary>
    public float drive;

    /// <summary>How often it plays in all.</summary>
    public int times = 1;

    /// <summary>Seconds between repeats.</summary>
    public float gap = 0.1f;

    /// <summary>Factor for the pitch at each repeat.</summary>
    public float pitchStep = 1;

    /// <summary>Factor for the volume at each repeat.</summary>
    public float volumeStep = 1;

    /// <summary>When it has faded out, in seconds from the start of the sound.</summary>
    internal float end => at + (times - 1) * gap + attack + hold + fade;

    private static readonly float _silence = MathF.Log(0.001f);

    /// <param name="note">Factor for the pitches: in an instrument the note in hertz, else 1.</param>
    /// <param name="held">Seconds for which the note is held.</param>
    internal void AddTo(Span<float> sound, float note, RandomGenerator random, float held = 0)
    {
        float loud = sustained ? MathF.Max(hold, held - attack) : hold;
        for (int i = 0; i < times; i++)
        {
            int start = (int)((at + i * gap) * Recording.rate);
            var samples = new float[Math.Clamp((int)((attack + loud + fade) * Recording.rate), 0, Math.Max(0, sound.Length - start))];
            Fill(samples, note * MathF.Pow(pitchStep, i), random);
            filter?.Run(samples);
            Shape(samples, volume * MathF.Pow(volumeStep, i), loud);
            for (int sample = 0; sample < samples.Length; sample++)
                sound[start + sample] += samples[sample];
        }
    }

    /// <summary>Generates the raw samples, without envelope and filter.</summary>
    /// <param name="factor">Factor for the pitches.</param>
    private protected abstract void Fill(Span<float> samples, float factor, RandomGenerator random);

    private void Shape(Span<float> samples, float volume, float loud)
    {
        float rise = attack * Recording.rate,
            fall = rise + loud * Recording.rate,
            fadeStep = MathF.Exp(_silence / (fade * Recording.rate)),
            left = 1;
        float overblown = drive > 0 ? 1 / MathF.Tanh(1 + drive) : 1;
        for (int i = 0; i < samples.Length; i++)
        {
            if (drive > 0)
                samples[i] = MathF.Tanh(samples[i] * (1 + drive)) * overblown;
            if (i > fall)
                left *= fadeStep;
            samples[i] *= volume * (i < rise ? i / rise : left);
        }
        // Fades the last samples to zero, against a click.
        int last = Math.Min(samples.Length, Recording.rate / 200);
        for (int i = 0; i < last; i++)
            samples[^(i + 1)] *= (float)i / last;
    }
}
