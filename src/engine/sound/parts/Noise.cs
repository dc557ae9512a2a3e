namespace Engine.Sounds;

/// <summary>White noise, or crackling with few grains a second.</summary>
public sealed class Noise : SoundPart
{
    /// <summary>Random clicks a second; 0 is white noise.</summary>
    public float grains;

    private protected override void Fill(Span<float> samples, float factor, RandomGenerator random)
    {
        float chance = grains > 0 ? grains / Recording.rate : 1;
        foreach (ref float sample in samples)
            sample = chance == 1 || random.Value() < chance ? random.Range(-1f, 1f) : 0;
    }
}
