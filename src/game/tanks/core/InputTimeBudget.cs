namespace Game;

/// <summary>
/// How long the steps of a player may last altogether: not longer than the time that passes. A little more is there for
/// what the network held up.
/// </summary>
internal sealed class InputTimeBudget
{
    private const double rate = 1.05;
    private const double maximumMS = 1100;

    private double _leftMS;
    private double _time;

    public void Fill()
    {
        _leftMS = maximumMS;
        _time = Time.time;
    }

    /// <summary>Returns what the step may take of what it wants.</summary>
    public int Take(int wantedMS)
    {
        _leftMS = Math.Min(_leftMS + (Time.time - _time) * 1000 * rate, maximumMS);
        _time = Time.time;
        int taken = Math.Min(wantedMS, (int)_leftMS);
        _leftMS -= taken;
        return taken;
    }
}
