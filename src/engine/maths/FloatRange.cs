namespace Engine;

/// <summary>An interval, usually written in a sheet as (min, max).</summary>
public struct FloatRange(float min, float max)
{
    public float min = min, max = max;
}
