namespace Utilities.Networking;

/// <summary>The handlers of one object whose messages go to the same recipients, by the way they are delivered.</summary>
internal sealed class NetworkWorldIdMessageHandlerCollection
{
    private const int deliveryTypes = 2;

    private readonly List<NetworkWorldIdMessageHandler>?[] _messageHandlers = new List<NetworkWorldIdMessageHandler>?[deliveryTypes];
    private readonly List<NetworkDeliveryType> _supportedNetworkDeliveryTypes = new(deliveryTypes); // in the order of their first handlers
    private readonly bool[] _queued = new bool[deliveryTypes];

    public void AddMessageHandler(NetworkWorldIdMessageHandler handler)
    {
        ref var handlers = ref _messageHandlers[(int)handler.deliveryType];
        if (handlers == null) _supportedNetworkDeliveryTypes.Add(handler.deliveryType);
        (handlers ??= []).Add(handler);
    }

    public List<NetworkWorldIdMessageHandler>? GetMessageHandlerList(NetworkDeliveryType type) => _messageHandlers[(int)type];

    /// <summary>Asked for every object and connection in every frame, so the answer is kept.</summary>
    public bool HasQueuedMessages(NetworkDeliveryType type) => _queued[(int)type];
    public void OnMessageQueued(NetworkDeliveryType type) => _queued[(int)type] = true;

    public void ReplayMessages()
    {
        foreach (var type in _supportedNetworkDeliveryTypes)
            foreach (var handler in _messageHandlers[(int)type]!) handler.ReplayMessages();
    }

    public void ClearQueuedMessages()
    {
        _queued.AsSpan().Clear();
        foreach (var type in _supportedNetworkDeliveryTypes)
            foreach (var handler in _messageHandlers[(int)type]!) handler.ClearQueuedMessages();
    }
}
