namespace Engine.Sounds;

/// <summary>Finished 16-bit PCM samples; stereo is interleaved, left first.</summary>
internal sealed class Recording
{
    public const int rate = 44100;

    public readonly short[] samples;
    public readonly int channels;

    /// <summary>The number of samples in each channel.</summary>
    public int count => samples.Length / channels;

    /// <param name="sound">From -1 to 1.</param>
    public Recording(ReadOnlySpan<float> sound, int channels)
    {
        this.channels = channels;
        samples = new short[sound.Length];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)MathF.Round(Math.Clamp(sound[i], -1, 1) * short.MaxValue);
    }
}
