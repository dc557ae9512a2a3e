namespace Utilities.Networking;

/// <summary>
/// The message handlers of one object that share the same recipients, grouped by delivery type. It tracks which of them
/// have something to send and when the next received message is due, because few have either in any frame.
/// </summary>
internal sealed class NetworkWorldIdMessageHandlerCollection
{
    private record struct Entry(NetworkWorldIdMessageHandler handler, bool isSending = false);

    /// <summary>The handlers of one delivery type, in their order on the wire.</summary>
    private record struct Block(Entry[] entries, int mostMessages = 0);

    private Block _unreliable = new([]);
    private Block _reliable = new([]);
    private IDelayedMessageHandler[] _delayedHandlers = [];
    private IInterpolatedMessageHandler[] _interpolatedHandlers = [];
    private NetworkTime _nextPlaybackTime = NetworkTime.never; // of the received messages, or earlier

    private ref Block GetBlock(NetworkDeliveryType type) => ref type == Unreliable ? ref _unreliable : ref _reliable;

    public void AddMessageHandler(NetworkWorldIdMessageHandler handler)
    {
        ref var block = ref GetBlock(handler.deliveryType);
        block.entries = [.. block.entries, new(handler)];
        if (handler is IDelayedMessageHandler delayed)
            _delayedHandlers = [.. _delayedHandlers, delayed];
        if (handler is IInterpolatedMessageHandler interpolated)
            _interpolatedHandlers = [.. _interpolatedHandlers, interpolated];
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
            {
                _nextPlaybackTime = NetworkTime.longAgo; // the next replay looks it up
                entry.handler.ReadMessages(reader, connection, messageDelay);
            }
    }

    /// <summary>
    /// Handles the delayed messages whose playback time is not after the given one. They come in the order of these times, whatever their
    /// handlers, so that many messages in one long frame have the same effect as one after the other.
    /// </summary>
    public void ReplayDelayedMessages(NetworkTime lastPlaybackTime)
    {
        while (_nextPlaybackTime <= lastPlaybackTime)
        {
            var next = FindNextHandler();
            if (next == null || _nextPlaybackTime > lastPlaybackTime)
                return;
            next.ReplayNextMessage();
        }
    }

    /// <summary>The first of the handlers whose message is due next.</summary>
    private IDelayedMessageHandler? FindNextHandler()
    {
        IDelayedMessageHandler? next = null;
        _nextPlaybackTime = NetworkTime.never;
        foreach (var handler in _delayedHandlers)
        {
            var playbackTime = handler.nextPlaybackTime;
            if (playbackTime >= _nextPlaybackTime)
                continue;
            _nextPlaybackTime = playbackTime;
            next = handler;
        }
        return next;
    }

    /// <summary>Once per frame on a client.</summary>
    public void ReplayInterpolatedMessages()
    {
        foreach (var handler in _interpolatedHandlers)
            handler.ReplayMessages();
    }

    /// <summary>Also clears received messages that still wait for their playback time.</summary>
    public void ClearQueuedMessages()
    {
        ClearSentMessages();
        foreach (var entry in _unreliable.entries)
            entry.handler.ClearQueuedMessages();
        foreach (var entry in _reliable.entries)
            entry.handler.ClearQueuedMessages();
        _nextPlaybackTime = NetworkTime.never;
    }
}
