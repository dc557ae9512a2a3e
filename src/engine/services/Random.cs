using System.Numerics;

namespace Engine;

/// <summary>Random numbers that are equal everywhere: PCG 64/32, exactly one step a draw.</summary>
public sealed class RandomGenerator(ulong seed)
{
    private const ulong multiplier = 6364136223846793005, increment = 1442695040888963407;

    public ulong state { get; set; } = seed;

    /// <summary>At least 0, less than 1.</summary>
    public float Value() => (Next() >> 8) * (1f / (1 << 24));

    public float Range(float min, float max) => min + (max - min) * Value();

    /// <summary>From min to max, without max; min when there is nothing between them.</summary>
    public int Range(int min, int max) => max <= min ? min : (int)(min + (long)((ulong)Next() * (ulong)((long)max - min) >> 32));

    /// <summary>A point in the ball of radius 1.</summary>
    public Vector3 UnitSphere()
    {
        float height = Range(-1f, 1f), angle = Range(0, MathF.Tau), radius = MathF.Cbrt(Value());
        float across = MathF.Sqrt(1 - height * height);
        return new Vector3(across * MathF.Cos(angle), across * MathF.Sin(angle), height) * radius;
    }

    private uint Next()
    {
        ulong old = state;
        state = old * multiplier + increment;
        uint mixed = (uint)(((old >> 18) ^ old) >> 27);
        return BitOperations.RotateRight(mixed, (int)(old >> 59));
    }
}

/// <summary>The game's shared random generator; save, seed and restore its state in a finally block.</summary>
public static class Random
{
    private static readonly RandomGenerator _shared = new((ulong)Environment.TickCount64);

    public static ulong state { get => _shared.state; set => _shared.state = value; }

    public static float Value() => _shared.Value();
    public static float Range(float min, float max) => _shared.Range(min, max);
    public static int Range(int min, int max) => _shared.Range(min, max);
    public static Vector3 UnitSphere() => _shared.UnitSphere();
}
