using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tests;

/// <summary>The processor time of the calling thread, which other processes do not affect.</summary>
internal static partial class ProcessorTime
{
    private const int threadClock = 3;

    private readonly record struct TimeSpec(long seconds, long nanoseconds);

    /// <summary>Real time on systems other than Linux.</summary>
    public static double milliseconds =>
        OperatingSystem.IsLinux() && GetTime(threadClock, out var time) == 0
            ? time.seconds * 1e3 + time.nanoseconds * 1e-6
            : Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out TimeSpec time);
}
