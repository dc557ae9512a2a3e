namespace Engine;

/// <summary>
/// Cubic interpolation between keys; clamped at the ends. No keys give 0, one key a constant. Immutable, so copies share it.
/// </summary>
public sealed class AnimationCurve
{
    /// <summary>Without a slope, the interpolation is linear.</summary>
    public readonly record struct Key(float time, float value, float slopeIn = float.NaN, float slopeOut = float.NaN);

    public ReadOnlySpan<Key> keys => _keys;

    private readonly Key[] _keys;

    public AnimationCurve(params ReadOnlySpan<Key> keys)
    {
        _keys = keys.ToArray();
        for (int i = 1; i < _keys.Length; i++) // a stable sort: two keys at the same time make a step
        for (int place = i; place > 0 && _keys[place].time < _keys[place - 1].time; place--)
            (_keys[place - 1], _keys[place]) = (_keys[place], _keys[place - 1]);
        for (int i = 0; i < _keys.Length; i++)
        {
            var key = _keys[i];
            if (float.IsNaN(key.slopeIn))
                key = key with { slopeIn = i > 0 ? Slope(_keys[i - 1], key) : 0 };
            if (float.IsNaN(key.slopeOut))
                key = key with { slopeOut = i < _keys.Length - 1 ? Slope(key, _keys[i + 1]) : 0 };
            _keys[i] = key;
        }
    }

    public float Evaluate(float time)
    {
        if (_keys.Length == 0)
            return 0;
        if (!(time > _keys[0].time))
            return _keys[0].value;
        if (time >= _keys[^1].time)
            return _keys[^1].value;
        int next = 1;
        while (_keys[next].time <= time)
            next++;
        return Evaluate(_keys[next - 1], _keys[next], time);
    }

    private static float Evaluate(in Key from, in Key to, float time)
    {
        float span = to.time - from.time;
        float share = (time - from.time) / span,
            square = share * share,
            cube = square * share;
        return (2 * cube - 3 * square + 1) * from.value
            + (cube - 2 * square + share) * span * from.slopeOut
            + (3 * square - 2 * cube) * to.value
            + (cube - square) * span * to.slopeIn;
    }

    private static float Slope(in Key from, in Key to) => to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
}
