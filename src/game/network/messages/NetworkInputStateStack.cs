namespace Utilities.Networking;

/// <summary>What a player held at one moment.</summary>
public abstract class NetworkInputState<T> : RecycleableObject<T>
    where T : NetworkInputState<T>
{
    /// <summary>Milliseconds.</summary>
    public int timestamp;
}

/// <summary>The latest inputs in the order of their time, to play them once more from any of them on.</summary>
public sealed class NetworkInputStateStack<T>(int maxStates)
    where T : NetworkInputState<T>, new()
{
    private readonly ObjectRecycler<T> _interpolatedStates = new(preloadCount: 0, maxStates);

    public T? mostRecentState => _interpolatedStates.lastActiveObject;

    public void Clear() => _interpolatedStates.DeactivateAll();

    /// <summary>A state for the caller to fill; a full stack gives up its oldest.</summary>
    public T AddInputState(int timestamp)
    {
        var state = _interpolatedStates.ActivateObject();
        state.timestamp = timestamp;
        return state;
    }

    /// <summary>What was held then; none before the oldest state.</summary>
    public T? GetStateAtTimestamp(int timestamp)
    {
        var node = _interpolatedStates.lastActiveNode;
        while (node != null && node.Value.timestamp > timestamp)
            node = node.Previous;
        return node?.Value;
    }

    /// <summary>Calls back for this state and all after it with the seconds that each was held.</summary>
    /// <param name="tickCallback">State and seconds.</param>
    public void PlaybackFromState(T state, int currentPlaybackTimestamp, Action<T, float> tickCallback) =>
        PlaybackFromState(state, delay: 0, currentPlaybackTimestamp, tickCallback);

    /// <param name="delay">Milliseconds by which the first state is held shorter.</param>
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
