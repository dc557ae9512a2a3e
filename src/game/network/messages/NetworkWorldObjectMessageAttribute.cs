namespace Utilities.Networking;

/// <summary>Who receives the messages of an object: its authority is the server or host, its owner one of the players.</summary>
public enum NetworkWorldObjectMessageRecipientType
{
    /// <summary>From the owner to the authority.</summary>
    LocalAuthority,

    /// <summary>From the authority to everyone who sees the object.</summary>
    RemoteAuthority_All,
    RemoteAuthority_LocalOwner,

    /// <summary>To everyone but the owner.</summary>
    RemoteAuthority_RemoteOwner,
}

/// <summary>Stands on every message type of an object: who receives it, and how.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class NetworkWorldObjectMessageAttribute(
    NetworkWorldObjectMessageRecipientType recipientType,
    NetworkDeliveryType deliveryType
) : Attribute
{
    public readonly NetworkWorldObjectMessageRecipientType recipientType = recipientType;
    public readonly NetworkDeliveryType deliveryType = deliveryType;
}
