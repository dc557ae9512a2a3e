namespace Utilities;

/// <summary>An amount that refills with time, also during a long frame, up to a maximum. It begins full.</summary>
public class Budget(double perSecond, double maximum)
{
    private double _spent;
    private double _time = Time.uncappedTime;

    public void Fill() => _spent = 0;

    /// <summary>Returns the part of the wanted amount that is left.</summary>
    public int Take(int wanted)
    {
        _spent = Math.Max(_spent - (Time.uncappedTime - _time) * perSecond, 0);
        _time = Time.uncappedTime;
        int taken = Math.Min(wanted, (int)(maximum - _spent));
        _spent += taken;
        return taken;
    }
}
