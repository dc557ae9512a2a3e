namespace Engine.Sounds;

/// <summary>Hissing, or with few grains a second crackling.</summary>
public sealed class Noise : SoundPart
{
    /// <summary>How many grains fall in a second; 0 is an even hiss.</summary>
    public float grains;

    private protected override void Fill(Span<float> samples, float factor, RandomGenerator random)
    {
        float chance = grains > 0 ? grains / Recording.rate : 1;
        foreach (ref float sample in samples)
            sample = chance == 1 || random.Value() < chance ? random.Range(-1f, 1f) : 0;
    }
}
