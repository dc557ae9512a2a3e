namespace Engine.Sounds;

/// <summary>A plucked string (Karplus-Strong synthesis).</summary>
public sealed class Pluck : SoundPart
{
    public float pitch = 440;

    /// <summary>Brightness, from 0 to 1.</summary>
    public float sharpness = 0.5f;

    private protected override void Fill(Span<float> samples, float factor, RandomGenerator random)
    {
        // A delay line of one period, low-pass filtered on each pass.
        float period = Recording.rate / (pitch * factor) - 0.5f;
        var wave = new float[Math.Max(2, (int)(period - 0.1f))];
        float soft = 0;
        for (int i = 0; i < wave.Length; i++)
            wave[i] = soft += (random.Range(-1f, 1f) - soft) * (0.2f + 0.8f * sharpness);
        // An all-pass filter for the fraction of a sample in the period.
        float rest = period - wave.Length,
            delay = (1 - rest) / (1 + rest),
            before = 0,
            lastIn = 0,
            lastOut = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            ref float place = ref wave[i % wave.Length];
            samples[i] = place;
            float average = (place + before) / 2;
            before = place;
            place = lastOut = delay * (average - lastOut) + lastIn;
            lastIn = average;
        }
    }
}
