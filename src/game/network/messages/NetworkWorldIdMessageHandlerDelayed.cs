namespace Utilities.Networking;

/// <summary>
/// Handles each message when its playback time has come. The callback receives the message and how many seconds late it
/// is.
/// </summary>
public sealed class NetworkWorldIdMessageHandlerDelayed<T>(
    NetworkWorldId id,
    Action<T, float>? onMessageReceived,
    Action<T>? onMessageCreated = null
) : NetworkWorldIdMessageHandler<T>(id, onMessageCreated)
    where T : NetworkWorldIdMessage<T>, new()
{
    /// <summary>Messages that are already due are handled at once.</summary>
    internal override void ReadMessages(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        base.ReadMessages(reader, connection, messageDelay);
        if (recipientType != LocalAuthority && networkBehaviour.isActive)
            ReplayMessages();
    }

    public override void ReplayMessages()
    {
        var node = recycler.firstActiveNode;
        var queue = node?.List;
        while (node != null && node.List == queue) // a message may destroy the object and empty this queue
        {
            var message = node.Value;
            node = node.Next;
            if (recipientType != LocalAuthority && message.playbackTime > Time.time)
                continue;
            try
            {
                onMessageReceived?.Invoke(message, (float)Math.Max(Time.time - message.playbackTime, 0));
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
}
