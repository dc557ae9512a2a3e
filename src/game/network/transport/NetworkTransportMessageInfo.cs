namespace Utilities.Networking;

public enum NetworkDeliveryType
{
    Unreliable,
    ReliableSequenced,
}

public enum NetworkTransportMessageIOType
{
    WriteServerReadClient,
    WriteClientReadServer,
}

public enum NetworkTransportMessageState
{
    Write,
    Read,
}

/// <summary>Required on every transport message type: its delivery type.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class NetworkTransportMessageAttribute(NetworkDeliveryType deliveryType) : Attribute
{
    public readonly NetworkDeliveryType deliveryType = deliveryType;
}

/// <summary>Marks the base classes of transport messages with their direction.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NetworkTransportMessageIOTypeAttribute(NetworkTransportMessageIOType type) : Attribute
{
    public readonly NetworkTransportMessageIOType type = type;
}

/// <summary>The id and delivery type of a message type, and whether this process sends or receives it.</summary>
public sealed record NetworkTransportMessageInfo(
    Type messageType,
    NetworkTransportMessageState state,
    NetworkDeliveryType deliveryType,
    int id
)
{
    public bool writeMessage => state == NetworkTransportMessageState.Write;
    public bool readMessage => state == NetworkTransportMessageState.Read;
}
