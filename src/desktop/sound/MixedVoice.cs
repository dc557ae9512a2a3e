using Engine.Sounds;

namespace Desktop;

/// <summary>One playing sound. The game's thread sets its target values, and the audio thread moves towards them without clicks.</summary>
internal sealed class MixedVoice
{
    private const float softStep = 1f / 256; // how much of a volume change each sample makes up
    private const float unheard = 1e-5f;

    // Target values, written by the game's thread.
    public Recording recording = null!;
    public float left;
    public float right;
    public float pace = 1;
    public bool loop;

    /// <summary>Of the player's own tank or of the interface, and not of what happens around.</summary>
    public bool isOwn;

    /// <summary>Seconds of the fade-out; 0 plays on.</summary>
    public float fade;

    /// <summary>The mixer has released it, so it can be reused.</summary>
    public bool isOver
    {
        get => Volatile.Read(ref _isOver);
        set => Volatile.Write(ref _isOver, value);
    }

    private bool _isOver;
    private double _at;
    private int _wait;
    private float _left;
    private float _right;
    private float _level;

    /// <param name="delay">Seconds until it starts; a negative value skips that much.</param>
    public void Begin(Recording newRecording, double delay)
    {
        recording = newRecording;
        fade = 0;
        _isOver = false;
        _level = 1;
        _wait = (int)(Math.Max(0, delay) * Recording.rate);
        _at = Math.Max(0, -delay) * pace * Recording.rate;
        _left = left;
        _right = right;
    }

    /// <summary>Adds its samples to the interleaved stereo buffer; false when it has ended.</summary>
    public bool AddTo(Span<float> mix)
    {
        if (_wait > 0 && fade > 0)
            return false;
        int skipped = Math.Min(_wait, mix.Length / 2);
        _wait -= skipped;
        if (MathF.Max(MathF.Max(left, right), MathF.Max(_left, _right)) < unheard)
            return Skip(mix.Length / 2 - skipped);
        float fadeStep = fade > 0 ? 1 / (fade * Recording.rate) : 0;
        var samples = recording.samples;
        var channels = recording.channels;
        var count = recording.count;
        for (int i = skipped * 2; i < mix.Length; i += 2)
        {
            if (_at >= count && loop)
                _at %= count;
            if (_at >= count || _level <= 0)
                return false;
            int now = (int)_at,
                next = now + 1 < count ? now + 1
                : loop ? 0
                : now;
            float share = (float)(_at - now);
            float first = Mix(samples[now * channels], samples[next * channels], share);
            float second = channels == 1 ? first : Mix(samples[now * channels + 1], samples[next * channels + 1], share);
            _left += (left - _left) * softStep;
            _right += (right - _right) * softStep;
            mix[i] += first * _left * _level;
            mix[i + 1] += second * _right * _level;
            _level -= fadeStep;
            _at += pace;
        }
        return true;
    }

    /// <summary>
    /// Advances a silent sound without mixing it, such as the engine of a distant tank. A volume that went on approaching 0 would end
    /// in denormal numbers, which are many times slower.
    /// </summary>
    private bool Skip(int moments)
    {
        _at += (double)pace * moments;
        return fade == 0 && (loop || _at < recording.count);
    }

    private static float Mix(short from, short to, float share) => (from + (to - from) * share) * (1f / short.MaxValue);
}
