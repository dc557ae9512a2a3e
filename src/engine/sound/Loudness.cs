namespace Engine.Sounds;

/// <summary>Loudness normalization, by an approximation of human hearing: high and long sounds seem louder.</summary>
internal static class Loudness
{
    private const float usual = 0.12f;
    private const float highest = 0.95f;
    private const float bent = 0.6f;
    private const float earMemory = 0.2f;

    public static void Set(Span<float> samples, float loudness) => Set(samples, loudness, samples);

    /// <param name="heard">The samples to measure: a mono mix when there is more than one channel.</param>
    public static void Set(Span<float> samples, float loudness, ReadOnlySpan<float> heard)
    {
        float now = Measure(heard),
            factor = now > 0 ? usual * loudness / now : 0;
        foreach (ref float sample in samples)
            sample = Bend(sample * factor);
    }

    /// <summary>The perceived loudness of the loudest moment.</summary>
    public static float Measure(ReadOnlySpan<float> samples)
    {
        int window = (int)(earMemory * Recording.rate);
        float loudest = 0,
            low = 0,
            before = 0;
        double sum = 0;
        var heard = new float[samples.Length];
        for (int i = 0; i < samples.Length; i++)
        {
            low += (samples[i] - low) * 0.02f; // hearing is weak below about 140 hertz
            float sample = samples[i] - low * 0.8f,
                edge = sample - before;
            before = sample;
            heard[i] = sample + edge * 0.6f; // and best above 2000 hertz
            heard[i] *= heard[i];
            sum += heard[i] - (i >= window ? heard[i - window] : 0);
            loudest = MathF.Max(loudest, (float)sum);
        }
        return MathF.Sqrt(loudest / window);
    }

    /// <summary>A soft limiter: compresses peaks before they clip.</summary>
    private static float Bend(float sample)
    {
        float size = MathF.Abs(sample);
        if (size <= bent)
            return sample;
        float room = highest - bent;
        return MathF.Sign(sample) * (bent + room * MathF.Tanh((size - bent) / room));
    }
}
