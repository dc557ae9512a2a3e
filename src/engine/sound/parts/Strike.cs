namespace Engine.Sounds;

/// <summary>A partial (overtone) of a struck thing.</summary>
public struct Partial
{
    /// <summary>As a multiple of the fundamental.</summary>
    public float pitch;
    public float volume;

    /// <summary>How long it rings, as a fraction of the part's fade.</summary>
    public float fade;
}

/// <summary>What a thing sounds like when it is struck: tin, wood, a bell.</summary>
public sealed class Resonator : Asset
{
    public Partial[] partials = [];
}

/// <summary>A struck object, such as a bell (modal synthesis).</summary>
public sealed class Strike : SoundPart
{
    public Resonator body = null!;
    public float pitch = 440;

    private protected override void Fill(Span<float> samples, float factor, RandomGenerator random)
    {
        float sum = 0;
        foreach (var partial in body.partials)
            sum += partial.volume;
        foreach (var partial in body.partials)
            if (pitch * factor * partial.pitch < Recording.rate * 0.45f)
                Add(samples, pitch * factor * partial.pitch, partial.volume / sum, partial.fade);
    }

    /// <summary>The part itself fades as well, so a partial with fade 1 needs no decay of its own.</summary>
    private void Add(Span<float> samples, float hertz, float volume, float share)
    {
        float turn = MathF.Tau * hertz / Recording.rate;
        float fading = share >= 1 ? 1 : MathF.Exp(MathF.Log(0.001f) * (1 / share - 1) / (fade * Recording.rate));
        double last = -Math.Sin(turn) / fading,
            now = 0,
            twice = 2 * Math.Cos(turn) * fading,
            square = fading * fading;
        foreach (ref float sample in samples)
        {
            sample += (float)now * volume;
            (last, now) = (now, twice * now - square * last);
        }
    }
}
