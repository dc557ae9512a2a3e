using System.Collections.Concurrent;

namespace Desktop;

/// <summary>
/// Mixes all voices. It runs on the sound device's own thread, so a slow frame does not interrupt the sound. However many tanks fight
/// around the player, the own tank stays audible, and nothing distorts.
/// </summary>
internal sealed class Mixer
{
    private const float loudest = 0.69f; // 3 dB below what the device can play
    private const float loudestAround = 0.4f;

    private readonly ConcurrentQueue<MixedVoice> _new = new();
    private readonly List<MixedVoice> _voices = [];
    private readonly Limiter _limiter = new(loudest);
    private readonly Limiter _aroundLimiter = new(loudestAround);
    private float[] _around = [];

    public void Add(MixedVoice voice) => _new.Enqueue(voice);

    /// <summary>Fills an interleaved stereo buffer.</summary>
    public void Mix(Span<float> mix)
    {
        if (_around.Length < mix.Length)
            _around = new float[mix.Length];
        var around = _around.AsSpan(0, mix.Length);
        around.Clear();
        mix.Clear();
        while (_new.TryDequeue(out var voice))
            _voices.Add(voice);
        for (int i = _voices.Count - 1; i >= 0; i--)
        {
            var voice = _voices[i];
            if (voice.AddTo(voice.isOwn ? mix : around))
                continue;
            _voices.RemoveAt(i);
            voice.isOver = true; // last, because the game's thread may reuse it from here on
        }
        _aroundLimiter.Apply(around);
        for (int i = 0; i < mix.Length; i++)
            mix[i] += around[i];
        _limiter.Apply(mix);
    }
}
