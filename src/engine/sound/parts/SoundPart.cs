namespace Engine.Sounds;

/// <summary>
/// One thing to be heard in a sound. Pitches are in hertz; on an instrument they are in shares of the note that is played.
/// </summary>
public abstract class SoundPart
{
    /// <summary>Seconds from the beginning of the sound.</summary>
    public float at;
    public float volume = 1;

    /// <summary>Seconds until it is at its loudest, for which it stays so, and in which it fades to a thousandth.</summary>
    public float attack = 0.001f;
    public float hold;
    public float fade = 0.1f;

    /// <summary>On an instrument it lasts as long as the note, and only then fades.</summary>
    public bool sustained;
    public Filter? filter;

    /// <summary>How much it is overblown.</summary>
    public float drive;

    /// <summary>Comes again: how often, after how many seconds, and what becomes of its pitch and volume each time.</summary>
    public int times = 1;
    public float gap = 0.1f;
    public float pitchStep = 1;
    public float volumeStep = 1;

    /// <summary>Seconds from the beginning of the sound until it can no longer be heard.</summary>
    internal float end => at + (times - 1) * gap + attack + hold + fade;

    private static readonly float _silence = MathF.Log(0.001f);

    /// <param name="note">Hertz, on an instrument.</param>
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

    /// <summary>The bare sound, as loud as it gets.</summary>
    /// <param name="factor">What to multiply pitches with.</param>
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
        // The thousandth that is left would click.
        int last = Math.Min(samples.Length, Recording.rate / 200);
        for (int i = 0; i < last; i++)
            samples[^(i + 1)] *= (float)i / last;
    }
}
