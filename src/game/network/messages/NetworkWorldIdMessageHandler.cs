using System.Reflection;

namespace Utilities.Networking;

/// <summary>
/// Queues the messages of one type for one object, on the way out and on the way in. Every peer makes the handlers of an
/// object in the same order; that order is the order of their messages on the wire.
/// </summary>
public abstract class NetworkWorldIdMessageHandler(NetworkWorldId id, NetworkWorldObjectMessageAttribute? attribute)
{
    /// <summary>The most messages of one handler that are sent together; the receiver drops who sends more.</summary>
    internal const int maxSentMessages = 79;

    public NetworkWorldObjectMessageRecipientType recipientType { get; } = attribute?.recipientType ?? default;
    public NetworkDeliveryType deliveryType { get; } = attribute?.deliveryType ?? default;
    public NetworkWorldId networkBehaviour { get; } = id;

    public bool hasQueuedMessages => queuedMessages > 0;
    public abstract int queuedMessages { get; }

    public abstract void ClearQueuedMessages();

    /// <summary>Hands on what is due.</summary>
    public abstract void ReplayMessages();

    /// <summary>Writes some of the queued messages, each followed by a bit that tells whether another one comes.</summary>
    internal abstract void WriteMessages(BitWriter writer, NetworkTransportConnection connection, int first, int count);
    internal abstract void ReadMessages(BitReader reader, NetworkTransportConnection connection, float messageDelay);
}

/// <summary>Knows the type of its messages; the subclasses decide when they are handed on.</summary>
public abstract class NetworkWorldIdMessageHandler<T> : NetworkWorldIdMessageHandler
    where T : NetworkWorldIdMessage<T>, new()
{
    private const int maxReceivedMessages = 80;
    private const int maxQueuedMessages = 200;

    private static readonly NetworkWorldObjectMessageAttribute? _attribute =
        typeof(T).GetCustomAttribute<NetworkWorldObjectMessageAttribute>();

    public override int queuedMessages => recycler.activeObjects;

    private protected readonly ObjectRecycler<T> recycler = new(preloadCount: 0, maxQueuedMessages);
    private readonly Action<T>? _onMessageCreated;

    protected NetworkWorldIdMessageHandler(NetworkWorldId id, Action<T>? onMessageCreated)
        : base(id, _attribute)
    {
        _onMessageCreated = onMessageCreated;
        if (_attribute == null)
            Log.Error("No message attribute on message type: " + typeof(T).Name);
        else
            id.AddMessageHandler(this);
    }

    /// <summary>A message to be filled; it leaves with this frame. Beyond 200 the oldest is given again.</summary>
    public T QueueMessage()
    {
        var message = recycler.ActivateObject();
        networkBehaviour.OnMessageQueued(this);
        _onMessageCreated?.Invoke(message);
        return message;
    }

    public override void ClearQueuedMessages() => recycler.DeactivateAll();

    internal override void WriteMessages(BitWriter writer, NetworkTransportConnection connection, int first, int count)
    {
        var node = recycler.firstActiveNode;
        for (; first > 0; first--)
            node = node!.Next;
        for (; node != null && count > 0; count--, node = node.Next)
        {
            node.Value.Write(writer, connection);
            writer.Write(count > 1 && node.Next != null);
        }
    }

    /// <summary>Sorts the messages into the queue by the time at which they were sent.</summary>
    internal override void ReadMessages(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        var creationTime = Time.time - messageDelay;
        var preceding = recycler.lastActiveNode;
        while (preceding != null && preceding.Value.creationTime > creationTime)
            preceding = preceding.Previous;
        for (var count = 1; ; count++)
        {
            var message = recycler.ActivateObject(preceding)!;
            _onMessageCreated?.Invoke(message);
            try
            {
                message.Read(reader, this, connection, messageDelay);
            }
            catch
            {
                recycler.DeactivateObject(message); // half of it is from an earlier use
                throw;
            }
            preceding = message.node;
            if (count == maxReceivedMessages)
                throw new NetworkMessageException("Exceeded Received Message Limit");
            if (!reader.ReadBool())
                return;
        }
    }
}
