using System.Numerics;

namespace Engine;

/// <summary>Random numbers that are equal everywhere: PCG 64/32, exactly one step a number.</summary>
public sealed class RandomGenerator(ulong seed)
{
    private const ulong multiplier = 6364136223846793005;
    private const ulong increment = 1442695040888963407;

    /// <summary>May be saved, restored, or set to any seed.</summary>
    public ulong state { get; set; } = seed;

    /// <summary>At least 0, less than 1.</summary>
    public float Value() => (Next() >> 8) * (1f / (1 << 24));

    public float Range(float min, float max) => min + (max - min) * Value();

    /// <summary>From min to max, without max; min when there is nothing between them.</summary>
    public int Range(int min, int max) => max <= min ? min : (int)(min + (long)((ulong)Next() * (ulong)((long)max - min) >> 32));

    /// <summary>A point in the ball of radius 1.</summary>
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
        // The number comes from the new state: small seeds would all begin with the same one otherwise.
        state = state * multiplier + increment;
        uint mixed = (uint)(((state >> 18) ^ state) >> 27);
        return BitOperations.RotateRight(mixed, (int)(state >> 59));
    }
}
