namespace Game;

/// <summary>
/// Speed-hack protection: limits the total duration of a client's inputs to the time that has passed on the server, with some
/// reserve for network jitter.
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

    /// <summary>Returns the part of the requested duration that is allowed.</summary>
    public int Take(int wantedMS)
    {
        _leftMS = Math.Min(_leftMS + (Time.time - _time) * 1000 * rate, maximumMS);
        _time = Time.time;
        int taken = Math.Min(wantedMS, (int)_leftMS);
        _leftMS -= taken;
        return taken;
    }
}
