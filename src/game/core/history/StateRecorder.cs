namespace Utilities;

/// <summary>A history of states ordered by time, for interpolation and replay. When it is full, the oldest state is dropped.</summary>
public sealed class StateRecorder<T>(int maxCount)
    where T : RecordedState<T>, new()
{
    private readonly ObjectRecycler<T> _stateRecycler = new(maxCount, maxCount); // preloaded, to avoid allocations during play

    /// <summary>Returns a state for the caller to fill. It is inserted before others of the same time.</summary>
    public T RecordState(double time)
    {
        T state = _stateRecycler.ActivateObject(FindPrecedingNode(time))!;
        state.time = time;
        return state;
    }

    /// <summary>The last state before this time.</summary>
    public LinkedListNode<T>? FindPrecedingNode(double time)
    {
        LinkedListNode<T>? node = _stateRecycler.lastActiveNode;
        while (node != null && node.Value.time >= time)
            node = node.Previous;
        return node;
    }

    public T? FindPrecedingState(double time) => FindPrecedingNode(time)?.Value;

    /// <summary>The two states to interpolate between; empty when there is no state before this time.</summary>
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

    /// <summary>Replays the states between two times, with the duration of each.</summary>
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
