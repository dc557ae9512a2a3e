namespace Utilities;

/// <summary>Divides a long frame into equal time steps. The game does not use it.</summary>
/// <param name="tickInterval">The minimum length of a step, in seconds.</param>
/// <param name="tickCallback">Receives the start time and the duration of each step.</param>
public sealed class FixedTimeTicker(float tickInterval, Action<double, float> tickCallback)
{
    /// <summary>Not used here; for the owner of the ticker.</summary>
    public double lastTickTime;

    /// <summary>The time is the end of the frame. A frame shorter than the interval has no step.</summary>
    public void Tick(double time, float deltaTime)
    {
        int count = (int)(deltaTime / tickInterval);
        float step = deltaTime / count;
        for (int i = 0; i < count; i++)
            tickCallback(time - deltaTime + step * i, step);
    }
}
