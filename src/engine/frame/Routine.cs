namespace Engine;

/// <summary>A coroutine: steps that run over several frames and end with their component.</summary>
public sealed class Routine
{
    public bool isRunning => !ended && !host.destroyed;

    internal readonly Component host;
    internal readonly Steps steps;
    internal Wait wait;
    internal double resumeTime;

    /// <summary>The frame in which it began to wait.</summary>
    internal int waitFrame;

    /// <summary>The last frame in which it resumed from <see cref="Wait.EndOfFrame"/>.</summary>
    internal int endFrame = -1;

    /// <summary>A step is running, so the iterator cannot be disposed yet.</summary>
    internal bool stepping;
    internal bool ended;

    /// <summary>Ended by itself; false when it was stopped.</summary>
    internal bool finished;

    /// <summary>Linked list of the host's routines.</summary>
    internal Routine? next;
    internal Routine? previous;

    /// <summary>Head of the linked list of routines that wait for this one.</summary>
    internal Routine? firstWaiting;

    /// <summary>The next routine that waits for the same one as this.</summary>
    internal Routine? nextWaiting;

    internal Routine(Component host, Steps steps)
    {
        this.host = host;
        this.steps = steps;
    }
}
