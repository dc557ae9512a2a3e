namespace Utilities;

/// <summary>A state at one point in time. Subclasses add the fields.</summary>
public abstract class RecordedState<T> : RecycleableObject<T>
    where T : RecordedState<T>
{
    public double time;
}
