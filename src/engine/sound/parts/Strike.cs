namespace Engine.Sounds;

/// <summary>One way in which a thing can swing: its pitch in shares of the lowest, its volume, and how long it rings, in shares of the fade.</summary>
public struct Partial
{
    public float pitch;
    public float volume;
    public float fade;
}

/// <summary>What a thing sounds like when it is struck: tin, wood, a bell.</summary>
public sealed class Resonator : Asset
{
    public Partial[] partials = [];
}

/// <summary>Something is struck and rings.</summary>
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

    /// <summary>The part as a whole fades, too: what rings as long as it loses nothing more.</summary>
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
