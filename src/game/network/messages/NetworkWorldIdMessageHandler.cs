using System.Reflection;

namespace Utilities.Networking;

/// <summary>
/// Queues the sent and received messages of one type for one object. Every peer must create the handlers of an object
/// in the same order, because that is their order on the wire.
/// </summary>
public abstract class NetworkWorldIdMessageHandler(NetworkWorldId id, NetworkWorldObjectMessageAttribute? attribute)
{
    /// <summary>How many messages of one handler are sent together at most. A receiver disconnects a peer that sends more.</summary>
    internal const int maxSentMessages = 79;

    public NetworkWorldObjectMessageRecipientType recipientType { get; } = attribute?.recipientType ?? default;
    public NetworkDeliveryType deliveryType { get; } = attribute?.deliveryType ?? default;
    public NetworkWorldId networkBehaviour { get; } = id;

    public bool hasQueuedMessages => queuedMessages > 0;
    public abstract int queuedMessages { get; }

    public abstract void ClearQueuedMessages();

    /// <summary>Writes some of the queued messages, each followed by a bit that says whether another one follows.</summary>
    internal abstract void WriteMessages(BitWriter writer, NetworkTransportConnection connection, int first, int count);
    internal abstract void ReadMessages(BitReader reader, NetworkTransportConnection connection, float messageDelay);
}

/// <summary>The queue for one message type. Subclasses decide when received messages are handled.</summary>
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

    /// <summary>
    /// Returns a message for the caller to fill; it is sent at the end of this frame. When 200 are queued, the oldest
    /// is reused.
    /// </summary>
    public T QueueMessage()
    {
        var message = recycler.ActivateObject();
        networkBehaviour.OnMessageQueued(this);
        _onMessageCreated?.Invoke(message);
        return message;
    }

    /// <summary>For changes to messages that have not been sent.</summary>
    public LinkedListNode<T>? firstQueuedMessage => recycler.firstActiveNode;

    public override void ClearQueuedMessages() => recycler.DeactivateAll();

    /// <summary>Takes back messages that have not been sent.</summary>
    public void CancelMessages(Predicate<T> isCancelled)
    {
        for (var node = recycler.firstActiveNode; node != null; )
        {
            var message = node.Value;
            node = node.Next;
            if (isCancelled(message))
                recycler.DeactivateObject(message);
        }
    }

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

    /// <summary>Inserts the received messages into the queue, ordered by creation time.</summary>
    internal override void ReadMessages(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        var creationTime = NetworkTime.now - messageDelay;
        var preceding = recycler.lastActiveNode;
        while (preceding != null && preceding.Value.creationTime > creationTime)
            preceding = preceding.Previous;
        for (var count = 1; ; count++)
        {
            connection.requestBudget?.Spend(_attribute!.cost);
            var message = recycler.ActivateObject(preceding)!;
            _onMessageCreated?.Invoke(message);
            try
            {
                message.Read(reader, this, connection, messageDelay);
            }
            catch
            {
                recycler.DeactivateObject(message); // some of its fields are left over from an earlier use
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
