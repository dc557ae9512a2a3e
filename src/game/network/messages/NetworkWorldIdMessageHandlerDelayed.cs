namespace Utilities.Networking;

/// <summary>A delayed handler of any message type. The object's collection decides when its messages are due.</summary>
internal interface IDelayedMessageHandler
{
    /// <summary>The earliest playback time of the received messages; never without any.</summary>
    NetworkTime nextPlaybackTime { get; }

    /// <summary>Handles the message with the earliest playback time.</summary>
    void ReplayNextMessage();
}

/// <summary>
/// Handles each message when its playback time has come. The callback receives the message and how many seconds late it
/// is.
/// </summary>
public sealed class NetworkWorldIdMessageHandlerDelayed<T>(
    NetworkWorldId id,
    Action<T, float>? onMessageReceived,
    Action<T>? onMessageCreated = null
) : NetworkWorldIdMessageHandler<T>(id, onMessageCreated), IDelayedMessageHandler
    where T : NetworkWorldIdMessage<T>, new()
{
    NetworkTime IDelayedMessageHandler.nextPlaybackTime => FindNextMessage()?.playbackTime ?? NetworkTime.never;

    /// <summary>Usually the first message. Those from before a change of the object's owner have another playback delay.</summary>
    private T? FindNextMessage()
    {
        var next = recycler.firstActiveObject;
        for (var node = next?.node.Next; node != null; node = node.Next)
            if (node.Value.playbackTime < next!.playbackTime)
                next = node.Value;
        return next;
    }

    void IDelayedMessageHandler.ReplayNextMessage()
    {
        if (FindNextMessage() is not { } message)
            return;
        try
        {
            onMessageReceived?.Invoke(message, Math.Max(NetworkTime.now - message.playbackTime, 0));
        }
        // An exception on a client must not end its match. On the server, one caused by a request disconnects the sender.
        catch (Exception exception) when (recipientType != LocalAuthority)
        {
            Log.Error($"Message Failed: {message}: {exception}");
        }
        finally
        {
            recycler.DeactivateObject(message);
        }
    }
}
