namespace Engine.Sounds;

/// <summary>Walls that throw back what is heard: a small room with a carpet.</summary>
internal sealed class Reverb
{
    private const float loss = 0.72f;
    private const float carpet = 0.45f;

    /// <summary>One way of the sound through the room, again and again.</summary>
    private sealed class Path(int length)
    {
        private readonly float[] _way = new float[length];
        private int _at;
        private float _dull;

        public float Echo(float sample)
        {
            float back = _way[_at];
            _dull += (back - _dull) * (1 - carpet);
            _way[_at] = sample + _dull * loss;
            _at = (_at + 1) % _way.Length;
            return back;
        }

        /// <summary>Scatters a sound without making it softer.</summary>
        public float Scatter(float sample)
        {
            float back = _way[_at],
                into = sample + back * 0.5f;
            _way[_at] = into;
            _at = (_at + 1) % _way.Length;
            return back - into * 0.5f;
        }
    }

    private readonly Path[] _echoes;
    private readonly Path[] _scatters;

    /// <param name="wider">Two rooms that differ a little sound like the two sides of one.</param>
    public Reverb(int wider = 0)
    {
        _echoes = [new(1116 + wider), new(1188 + wider), new(1277 + wider), new(1356 + wider), new(1491 + wider)];
        _scatters = [new(556 + wider), new(225 + wider)];
    }

    public void Answer(Span<float> samples, float share)
    {
        foreach (ref float sample in samples)
            sample += Answer(sample) * share;
    }

    public float Answer(float sample)
    {
        float sum = 0;
        foreach (var echo in _echoes)
            sum += echo.Echo(sample);
        sum /= _echoes.Length;
        foreach (var scatter in _scatters)
            sum = scatter.Scatter(sum);
        return sum;
    }
}
