namespace Desktop;

/// <summary>Turns sound down as soon as it would pass a level, and slowly up again.</summary>
internal sealed class Limiter(float level)
{
    private const float rise = 1f / 12_000; // of the full gain with each sample, so about a quarter of a second for all of it

    private float _gain = 1;

    /// <param name="mix">Interleaved stereo.</param>
    public void Apply(Span<float> mix)
    {
        for (int i = 0; i < mix.Length; i += 2)
        {
            float size = MathF.Max(MathF.Abs(mix[i]), MathF.Abs(mix[i + 1]));
            _gain = MathF.Min(1, _gain + rise);
            if (size * _gain > level)
                _gain = level / size;
            mix[i] *= _gain;
            mix[i + 1] *= _gain;
        }
    }
}
