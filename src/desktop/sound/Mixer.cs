using System.Collections.Concurrent;

namespace Desktop;

/// <summary>Mixes all voices. It runs on the sound device's own thread, so a slow frame does not interrupt the sound.</summary>
internal sealed class Mixer
{
    private const float quiet = 0.7f;
    private const float loudest = 0.98f;

    private readonly ConcurrentQueue<MixedVoice> _new = new();
    private readonly List<MixedVoice> _voices = [];

    public void Add(MixedVoice voice) => _new.Enqueue(voice);

    /// <summary>Fills an interleaved stereo buffer.</summary>
    public void Mix(Span<float> mix)
    {
        mix.Clear();
        while (_new.TryDequeue(out var voice))
            _voices.Add(voice);
        for (int i = _voices.Count - 1; i >= 0; i--)
        {
            var voice = _voices[i];
            if (voice.AddTo(mix))
                continue;
            _voices.RemoveAt(i);
            voice.isOver = true; // last, because the game's thread may reuse it from here on
        }
        foreach (ref float sample in mix)
            sample = Bend(sample);
    }

    /// <summary>Soft clipping, so that many loud sounds together do not distort.</summary>
    private static float Bend(float sample)
    {
        float size = MathF.Abs(sample);
        return size <= quiet ? sample : MathF.CopySign(quiet + (loudest - quiet) * MathF.Tanh((size - quiet) / (loudest - quiet)), sample);
    }
}
