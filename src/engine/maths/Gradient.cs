namespace Engine;

/// <summary>Linear interpolation between colours; clamped at the ends.</summary>
public sealed class Gradient(params Gradient.Key[] keys)
{
    public readonly record struct Key(float time, Color color);

    private readonly Key[] _keys = [.. keys.OrderBy(static key => key.time)];

    /// <summary>White without keys.</summary>
    public Color Evaluate(float time)
    {
        if (_keys.Length == 0)
            return Color.white;
        int next = Array.FindIndex(_keys, key => key.time > time);
        if (next <= 0)
            return _keys[next < 0 ? ^1 : 0].color;
        Key before = _keys[next - 1],
            after = _keys[next];
        return Color.Lerp(before.color, after.color, (time - before.time) / (after.time - before.time));
    }
}
