using System.Diagnostics;

namespace Bench;

/// <summary>Prints the median time and the allocations of an action, after a warm-up for the JIT compiler.</summary>
internal static class Measurement
{
    private const int samples = 31;
    private const int callsInSample = 100;
    private const double warmUpSeconds = 1;

    public static void Print(string name, Action action)
    {
        var (milliseconds, bytes) = Measure(action);
        Console.WriteLine($"  {name, -44}{milliseconds, 8:F4} ms  {bytes, 6:0.#} bytes");
    }

    /// <summary>For an action that repeats a small operation: prints the time of one operation, and the allocations of all.</summary>
    public static void PrintEach(string name, int count, Action action)
    {
        var (milliseconds, bytes) = Measure(action);
        Console.WriteLine($"  {name, -44}{milliseconds * 1e6 / count, 8:F2} ns  {bytes, 6:0.#} bytes");
    }

    private static (double milliseconds, double bytes) Measure(Action action)
    {
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < warmUpSeconds; )
            action();
        var times = new double[samples];
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < samples; i++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int call = 0; call < callsInSample; call++)
                action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds / callsInSample;
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Array.Sort(times);
        return (times[samples / 2], (double)allocated / (samples * callsInSample));
    }
}
