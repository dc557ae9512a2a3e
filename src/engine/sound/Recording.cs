namespace Engine.Sounds;

/// <summary>A finished sound: so many numbers a second; with two channels left and right take turns.</summary>
internal sealed class Recording
{
    public const int rate = 44100;

    public readonly short[] samples;
    public readonly int channels;

    /// <summary>Moments, each with a number for every channel.</summary>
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
