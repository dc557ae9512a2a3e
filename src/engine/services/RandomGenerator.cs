using System.Numerics;

namespace Engine;

/// <summary>Deterministic random numbers, equal on all machines: PCG 64/32, exactly one step a number.</summary>
public sealed class RandomGenerator(ulong seed)
{
    private const ulong multiplier = 6364136223846793005;
    private const ulong increment = 1442695040888963407;

    /// <summary>The state, to save, restore or seed.</summary>
    public ulong state { get; set; } = seed;

    /// <summary>At least 0, less than 1.</summary>
    public float Value() => (Next() >> 8) * (1f / (1 << 24));

    public float Range(float min, float max) => min + (max - min) * Value();

    /// <summary>An integer from min to max, max excluded; min when the range is empty.</summary>
    public int Range(int min, int max) => max <= min ? min : (int)(min + (long)((ulong)Next() * (ulong)((long)max - min) >> 32));

    /// <summary>A point in the sphere of radius 1.</summary>
    public Vector3 UnitSphere()
    {
        float height = Range(-1f, 1f),
            angle = Range(0, MathF.Tau),
            radius = MathF.Cbrt(Value());
        float across = MathF.Sqrt(1 - height * height);
        return new Vector3(across * MathF.Cos(angle), across * MathF.Sin(angle), height) * radius;
    }

    private uint Next()
    {
        // Uses the new state, because with the old one all small seeds would give the same first number.
        state = state * multiplier + increment;
        uint mixed = (uint)(((state >> 18) ^ state) >> 27);
        return BitOperations.RotateRight(mixed, (int)(state >> 59));
    }
}
