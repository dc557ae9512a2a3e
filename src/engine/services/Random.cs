using System.Numerics;

namespace Engine;

/// <summary>The game's shared random generator. Code that seeds it must restore its state in a finally block.</summary>
public static class Random
{
    private static readonly RandomGenerator _shared = new((ulong)Environment.TickCount64);

    public static ulong state
    {
        get => _shared.state;
        set => _shared.state = value;
    }

    public static float Value() => _shared.Value();

    public static float Range(float min, float max) => _shared.Range(min, max);

    public static int Range(int min, int max) => _shared.Range(min, max);

    public static Vector3 UnitSphere() => _shared.UnitSphere();
}
