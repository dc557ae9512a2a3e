using System.Runtime.InteropServices;

namespace App;

/// <summary>Lets a program finish its work when somebody presses Ctrl+C, closes its console or shuts the computer down.</summary>
internal static class StopSignals
{
    private static readonly PosixSignal[] _all = [PosixSignal.SIGINT, PosixSignal.SIGHUP, PosixSignal.SIGTERM];

    /// <summary>Kept until the program has ended: on Windows, to give one up would wait for a handler that runs.</summary>
    private static readonly List<PosixSignalRegistration> _registrations = [];

    /// <param name="stop">Asks the program to end.</param>
    /// <param name="outlivesConsole">
    /// For a program that a game has started. Ctrl+C and a closed console reach it, too, although others may go on playing.
    /// </param>
    public static void Handle(Action stop, bool outlivesConsole = false)
    {
        foreach (var signal in _all)
            _registrations.Add(PosixSignalRegistration.Create(signal, context => OnSignal(context, stop, outlivesConsole)));
    }

    private static void OnSignal(PosixSignalContext context, Action stop, bool outlivesConsole)
    {
        context.Cancel = true;
        if (outlivesConsole && context.Signal != PosixSignal.SIGTERM)
            return;
        stop();
        // Except after Ctrl+C, Windows kills the program when this returns, or after five seconds.
        if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT)
            Thread.Sleep(Timeout.InfiniteTimeSpan);
    }
}
