namespace Utilities.Networking;

/// <summary>Hands each message on when its playback time has come, with the seconds that it comes late.</summary>
public sealed class NetworkWorldIdMessageHandlerDelayed<T>(
    NetworkWorldId id,
    Action<T, float>? onMessageReceived,
    Action<T>? onMessageCreated = null
) : NetworkWorldIdMessageHandler<T>(id, onMessageCreated)
    where T : NetworkWorldIdMessage<T>, new()
{
    /// <summary>What is due already does not wait for the next replay.</summary>
    internal override void ReadMessages(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        base.ReadMessages(reader, connection, messageDelay);
        if (recipientType != LocalAuthority)
            ReplayMessages();
    }

    public override void ReplayMessages()
    {
        var node = recycler.firstActiveNode;
        var queue = node?.List;
        while (node != null && node.List == queue) // a message may end the object's life, and the queue with it
        {
            var message = node.Value;
            node = node.Next;
            if (recipientType != LocalAuthority && message.playbackTime > Time.time)
                continue;
            try
            {
                onMessageReceived?.Invoke(message, (float)Math.Max(Time.time - message.playbackTime, 0));
            }
            // A fault of this client must not end its match. One that a request causes on the server ends the sender's.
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
