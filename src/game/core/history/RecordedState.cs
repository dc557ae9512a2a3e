namespace Utilities;

/// <summary>What something was like at one moment; who records adds the fields.</summary>
public abstract class RecordedState<T> : RecycleableObject<T>
    where T : RecordedState<T>
{
    public double time;
}
