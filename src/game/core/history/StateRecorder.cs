namespace Utilities;

/// <summary>A short history, in the order of time, to look up how things stood at a moment. When it is full the oldest state goes.</summary>
public sealed class StateRecorder<T>(int maxCount)
    where T : RecordedState<T>, new()
{
    private readonly ObjectRecycler<T> _stateRecycler = new(maxCount, maxCount); // all at once, or it would grow frame by frame

    /// <summary>A state for this moment; the caller fills in the rest. It stands before others of the same moment.</summary>
    public T RecordState(double time)
    {
        T state = _stateRecycler.ActivateObject(FindPrecedingNode(time))!;
        state.time = time;
        return state;
    }

    /// <summary>The last one before this moment.</summary>
    public LinkedListNode<T>? FindPrecedingNode(double time)
    {
        LinkedListNode<T>? node = _stateRecycler.lastActiveNode;
        while (node != null && node.Value.time >= time)
            node = node.Previous;
        return node;
    }

    public T? FindPrecedingState(double time) => FindPrecedingNode(time)?.Value;

    /// <summary>Empty when nothing was recorded before this moment.</summary>
    public StateRecorderSnapshot<T> FindStatesAtTime(double time)
    {
        if (FindPrecedingNode(time) is not { } node)
            return default;
        T previous = node.Value;
        if (node.Next?.Value is not { } next)
            return new(previous, null, 0);
        double share = next.time == previous.time ? 0 : (time - previous.time) / (next.time - previous.time);
        return new(previous, next, (float)Math.Clamp(share, 0, 1));
    }

    /// <summary>Goes through the states that held during a span, with the part of it in which each did.</summary>
    public void ReplayStates(double startTime, double endTime, Action<T, float>? callback)
    {
        if (callback == null || endTime < startTime || FindPrecedingNode(endTime) is not { } last)
            return;
        LinkedListNode<T>? next = FindPrecedingNode(startTime) ?? _stateRecycler.firstActiveNode;
        while (next is { } node)
        {
            next = node == last ? null : node.Next;
            double end = Math.Min(node.Next?.Value.time ?? endTime, endTime);
            callback(node.Value, (float)(end - Math.Max(node.Value.time, startTime)));
        }
    }

    public T? GetLastState() => _stateRecycler.lastActiveObject;

    public void Clear() => _stateRecycler.DeactivateAll();
}
