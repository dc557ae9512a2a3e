namespace Engine;

/// <summary>Keys joined by cubic pieces; the ends are held. No keys give 0, one key a constant.</summary>
public sealed class AnimationCurve
{
    public readonly record struct Key(float time, float value, float slopeIn = float.NaN, float slopeOut = float.NaN);
    readonly Key[] _keys;
    public AnimationCurve(Key[] keys)
    {
        _keys = (Key[])keys.Clone();
        for (int i = 0; i < _keys.Length; i++) // a missing slope runs straight to the neighbour
        {
            var k = _keys[i];
            _keys[i] = k with
            {
                slopeIn = !float.IsNaN(k.slopeIn) ? k.slopeIn : i == 0 ? 0 : (k.value - keys[i - 1].value) / (k.time - keys[i - 1].time),
                slopeOut = !float.IsNaN(k.slopeOut) ? k.slopeOut : i == keys.Length - 1 ? 0 : (keys[i + 1].value - k.value) / (keys[i + 1].time - k.time),
            };
        }
    }
    public ReadOnlySpan<Key> keys => _keys;
    public float Evaluate(float time)
    {
        if (_keys.Length == 0) return 0;
        if (time <= _keys[0].time) return _keys[0].value;
        if (time >= _keys[^1].time) return _keys[^1].value;
        int i = 1;
        while (_keys[i].time < time) i++;
        ref readonly var a = ref _keys[i - 1]; ref readonly var b = ref _keys[i];
        float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.slopeOut + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.slopeIn;
    }
}
