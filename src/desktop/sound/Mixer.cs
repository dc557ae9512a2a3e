using System.Collections.Concurrent;

namespace Desktop;

/// <summary>Adds up all voices. The sound device's own thread asks for the mix, whatever the game is busy with.</summary>
internal sealed class Mixer
{
    private const float quiet = 0.7f;
    private const float loudest = 0.98f;

    private readonly ConcurrentQueue<MixedVoice> _new = new();
    private readonly List<MixedVoice> _voices = [];

    public void Add(MixedVoice voice) => _new.Enqueue(voice);

    /// <summary>Left and right take turns.</summary>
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
            voice.isOver = true; // last, for from here on the game may start it again
        }
        foreach (ref float sample in mix)
            sample = Bend(sample);
    }

    /// <summary>Many sounds at once grow dense, and never crack.</summary>
    private static float Bend(float sample)
    {
        float size = MathF.Abs(sample);
        return size <= quiet ? sample : MathF.CopySign(quiet + (loudest - quiet) * MathF.Tanh((size - quiet) / (loudest - quiet)), sample);
    }
}
