namespace Utilities.Networking;

/// <summary>Who receives a message about an object. The authority is the server or host; the owner is one of the players.</summary>
public enum NetworkWorldObjectMessageRecipientType
{
    /// <summary>From the owner to the authority.</summary>
    LocalAuthority,

    /// <summary>From the authority to everyone who sees the object.</summary>
    RemoteAuthority_All,

    /// <summary>From the authority to the object's owner.</summary>
    RemoteAuthority_LocalOwner,

    /// <summary>From the authority to everyone who sees the object, except its owner.</summary>
    RemoteAuthority_RemoteOwner,
}

/// <summary>Required on every object message type: who receives it, and with which delivery type.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class NetworkWorldObjectMessageAttribute(
    NetworkWorldObjectMessageRecipientType recipientType,
    NetworkDeliveryType deliveryType
) : Attribute
{
    public readonly NetworkWorldObjectMessageRecipientType recipientType = recipientType;
    public readonly NetworkDeliveryType deliveryType = deliveryType;

    /// <summary>What a client's request takes from its <see cref="RequestBudget"/>. Only what it sends in each frame is cheap.</summary>
    public int cost { get; init; } = 10;
}
