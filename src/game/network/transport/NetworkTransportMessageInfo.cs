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

/// <summary>Stands on every message type that is sent.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class NetworkTransportMessageAttribute(NetworkDeliveryType deliveryType) : Attribute
{
    public readonly NetworkDeliveryType deliveryType = deliveryType;
}

/// <summary>Stands on the two bases that messages derive from.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NetworkTransportMessageIOTypeAttribute(NetworkTransportMessageIOType type) : Attribute
{
    public readonly NetworkTransportMessageIOType type = type;
}

/// <summary>What this process knows of one message type: whether it sends or receives it, how, and under which number.</summary>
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
