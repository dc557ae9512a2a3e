namespace Utilities.Networking;

/// <summary>
/// The message handlers of one object that share the same recipients, grouped by delivery type. It tracks which of them
/// have something to send, because few do in any frame.
/// </summary>
internal sealed class NetworkWorldIdMessageHandlerCollection
{
    private const int deliveryTypes = 2;

    private record struct Entry(NetworkWorldIdMessageHandler handler, bool isSending = false);

    /// <summary>The handlers of one delivery type, in their order on the wire.</summary>
    private record struct Block(Entry[] entries, int mostMessages = 0);

    private readonly List<NetworkDeliveryType> _supportedNetworkDeliveryTypes = new(deliveryTypes); // ordered by their first handlers
    private Block _unreliable = new([]);
    private Block _reliable = new([]);

    private ref Block GetBlock(NetworkDeliveryType type) => ref type == Unreliable ? ref _unreliable : ref _reliable;

    public void AddMessageHandler(NetworkWorldIdMessageHandler handler)
    {
        ref var block = ref GetBlock(handler.deliveryType);
        if (block.entries.Length == 0)
            _supportedNetworkDeliveryTypes.Add(handler.deliveryType);
        block.entries = [.. block.entries, new(handler)];
    }

    // Sending.

    public void OnMessageQueued(NetworkWorldIdMessageHandler handler)
    {
        ref var block = ref GetBlock(handler.deliveryType);
        block.mostMessages = Math.Max(block.mostMessages, handler.queuedMessages);
        foreach (ref var entry in block.entries.AsSpan())
            entry.isSending |= entry.handler == handler;
    }

    /// <summary>How many messages the busiest handler has to send.</summary>
    public int GetQueuedMessages(NetworkDeliveryType type) => GetBlock(type).mostMessages;

    /// <summary>Writes a range of each handler's queue.</summary>
    public void WriteMessages(BitWriter writer, NetworkTransportConnection connection, NetworkDeliveryType type, int first, int count)
    {
        foreach (var (handler, isSending) in GetBlock(type).entries)
        {
            var hasMessages = isSending && handler.queuedMessages > first;
            writer.Write(hasMessages);
            if (hasMessages)
                handler.WriteMessages(writer, connection, first, count);
        }
    }

    public void ClearSentMessages()
    {
        ClearSentMessages(ref _unreliable);
        ClearSentMessages(ref _reliable);
    }

    private static void ClearSentMessages(ref Block block)
    {
        if (block.mostMessages == 0)
            return;
        block.mostMessages = 0;
        foreach (ref var entry in block.entries.AsSpan())
        {
            if (entry.isSending)
                entry.handler.ClearQueuedMessages();
            entry.isSending = false;
        }
    }

    // Receiving.

    public void ReadMessages(BitReader reader, NetworkTransportConnection connection, NetworkDeliveryType type, float messageDelay)
    {
        foreach (var entry in GetBlock(type).entries)
            if (reader.ReadBool())
                entry.handler.ReadMessages(reader, connection, messageDelay);
    }

    public void ReplayMessages()
    {
        foreach (var type in _supportedNetworkDeliveryTypes)
        foreach (var entry in GetBlock(type).entries)
            entry.handler.ReplayMessages();
    }

    /// <summary>Also clears received messages that still wait for their playback time.</summary>
    public void ClearQueuedMessages()
    {
        ClearSentMessages();
        foreach (var type in _supportedNetworkDeliveryTypes)
        foreach (var entry in GetBlock(type).entries)
            entry.handler.ClearQueuedMessages();
    }
}
