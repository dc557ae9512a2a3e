namespace Engine.Sounds;

/// <summary>Reverb of a small carpeted room: parallel comb filters, then all-pass filters.</summary>
internal sealed class Reverb
{
    private const float feedback = 0.72f;
    private const float damping = 0.45f;

    /// <summary>A delay line with feedback.</summary>
    private sealed class DelayLine(int length)
    {
        private readonly float[] _samples = new float[length];
        private int _index;
        private float _damped;

        /// <summary>A comb filter: an echo that repeats, each time softer and duller.</summary>
        public float Comb(float sample)
        {
            float back = _samples[_index];
            _damped += (back - _damped) * (1 - damping);
            _samples[_index] = sample + _damped * feedback;
            _index = (_index + 1) % _samples.Length;
            return back;
        }

        /// <summary>An all-pass filter, which makes the echoes denser.</summary>
        public float AllPass(float sample)
        {
            float back = _samples[_index],
                into = sample + back * 0.5f;
            _samples[_index] = into;
            _index = (_index + 1) % _samples.Length;
            return back - into * 0.5f;
        }
    }

    private readonly DelayLine[] _combs;
    private readonly DelayLine[] _allPasses;

    /// <param name="extraDelay">Samples added to the delays. Two slightly different reverbs make a stereo one.</param>
    public Reverb(int extraDelay = 0)
    {
        _combs = [new(1116 + extraDelay), new(1188 + extraDelay), new(1277 + extraDelay), new(1356 + extraDelay), new(1491 + extraDelay)];
        _allPasses = [new(556 + extraDelay), new(225 + extraDelay)];
    }

    /// <summary>Adds the reverb to the samples.</summary>
    public void AddTo(Span<float> samples, float amount)
    {
        foreach (ref float sample in samples)
            sample += Next(sample) * amount;
    }

    /// <summary>Takes the next sample, and returns that of the reverb alone.</summary>
    public float Next(float sample)
    {
        float sum = 0;
        foreach (var comb in _combs)
            sum += comb.Comb(sample);
        sum /= _combs.Length;
        foreach (var allPass in _allPasses)
            sum = allPass.AllPass(sum);
        return sum;
    }
}
