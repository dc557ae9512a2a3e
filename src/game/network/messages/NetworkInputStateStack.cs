namespace Utilities.Networking;

/// <summary>The player's input at one moment.</summary>
public abstract class NetworkInputState<T> : RecycleableObject<T>
    where T : NetworkInputState<T>
{
    /// <summary>In milliseconds.</summary>
    public int timestamp;
}

/// <summary>
/// The history of recent inputs, ordered by time. Client-side prediction can replay them from any state on. The game does not use it: a tank
/// keeps its own unacknowledged inputs.
/// </summary>
public sealed class NetworkInputStateStack<T>(int maxStates)
    where T : NetworkInputState<T>, new()
{
    private readonly ObjectRecycler<T> _interpolatedStates = new(preloadCount: 0, maxStates);

    public T? mostRecentState => _interpolatedStates.lastActiveObject;

    public void Clear() => _interpolatedStates.DeactivateAll();

    /// <summary>Returns a state for the caller to fill. When the stack is full, the oldest state is reused.</summary>
    public T AddInputState(int timestamp)
    {
        var state = _interpolatedStates.ActivateObject();
        state.timestamp = timestamp;
        return state;
    }

    /// <summary>The input that was active at that time; null before the oldest state.</summary>
    public T? GetStateAtTimestamp(int timestamp)
    {
        var node = _interpolatedStates.lastActiveNode;
        while (node != null && node.Value.timestamp > timestamp)
            node = node.Previous;
        return node?.Value;
    }

    /// <summary>Replays this state and all later ones, with the duration of each.</summary>
    /// <param name="tickCallback">Receives the state and its duration in seconds.</param>
    public void PlaybackFromState(T state, int currentPlaybackTimestamp, Action<T, float> tickCallback) =>
        PlaybackFromState(state, delay: 0, currentPlaybackTimestamp, tickCallback);

    /// <param name="delay">Milliseconds to subtract from the duration of the first state.</param>
    public void PlaybackFromState(T state, int delay, int currentPlaybackTimestamp, Action<T, float> tickCallback)
    {
        for (var node = state.node; node != null; node = node.Next)
        {
            var end = node.Next?.Value.timestamp ?? currentPlaybackTimestamp;
            tickCallback(node.Value, (end - node.Value.timestamp - delay) * 0.001f);
            delay = 0;
        }
    }
}
