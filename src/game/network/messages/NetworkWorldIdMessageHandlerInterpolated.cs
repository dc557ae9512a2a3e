namespace Utilities.Networking;

/// <summary>An interpolated handler of any message type.</summary>
internal interface IInterpolatedMessageHandler
{
    /// <summary>Once per frame on a client.</summary>
    void ReplayMessages();
}

/// <summary>
/// Interpolates between snapshots: passes the two messages around the current time, and the fraction between them. The
/// second one is null while no newer message has arrived.
/// </summary>
public sealed class NetworkWorldIdMessageHandlerInterpolated<T>(
    NetworkWorldId id,
    Action<T, T?, float>? interpolationCallback,
    Action<T>? onMessageCreated = null
) : NetworkWorldIdMessageHandler<T>(id, onMessageCreated), IInterpolatedMessageHandler
    where T : NetworkWorldIdMessage<T>, new()
{
    public void ReplayMessages()
    {
        if (recycler.firstActiveObject is not { } first)
            return;
        while (first.node.Next is { } next && next.Value.playbackTime <= NetworkTime.now)
        {
            recycler.DeactivateObject(first);
            first = next.Value;
        }
        var second = first.node.Next?.Value;
        interpolationCallback?.Invoke(first, second, second == null ? 0 : GetShare(first.playbackTime, second.playbackTime));
    }

    private static float GetShare(NetworkTime from, NetworkTime to) =>
        to > from ? Math.Clamp((NetworkTime.now - from) / (to - from), 0, 1) : 0;
}
