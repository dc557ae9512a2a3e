namespace Engine;

/// <summary>Steps that run over several frames, on behalf of a component.</summary>
public sealed class Routine
{
    public bool isRunning => !ended && !host.destroyed;

    internal readonly Component host;
    internal readonly Steps steps;
    internal Wait wait;
    internal double resumeTime;

    /// <summary>The frame in which it began to wait, and the last one at whose end it went on.</summary>
    internal int waitFrame;
    internal int endFrame = -1;

    /// <summary>Inside of a step; nothing may end the iterator now.</summary>
    internal bool stepping;
    internal bool ended;
    internal bool finished;

    /// <summary>Its neighbours among the routines of the host.</summary>
    internal Routine? next;
    internal Routine? previous;

    /// <summary>Who waits for this one, and who waits besides this one for another.</summary>
    internal Routine? firstWaiting;
    internal Routine? nextWaiting;

    internal Routine(Component host, Steps steps)
    {
        this.host = host;
        this.steps = steps;
    }
}
