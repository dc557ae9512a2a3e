namespace Utilities;

/// <summary>Cuts a long frame into equal steps.</summary>
/// <param name="tickInterval">No step is shorter.</param>
/// <param name="tickCallback">Gets the beginning and the length of each step.</param>
public sealed class FixedTimeTicker(float tickInterval, Action<double, float> tickCallback)
{
    /// <summary>For the owner's use.</summary>
    public double lastTickTime;

    /// <summary>The time is that of the frame's end. A frame shorter than the interval has no step.</summary>
    public void Tick(double time, float deltaTime)
    {
        int count = (int)(deltaTime / tickInterval);
        float step = deltaTime / count;
        for (int i = 0; i < count; i++)
            tickCallback(time - deltaTime + step * i, step);
    }
}
