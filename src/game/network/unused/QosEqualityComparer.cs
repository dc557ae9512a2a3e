namespace Utilities.Networking;

/// <summary>Compares delivery types by value, for hashed collections.</summary>
public sealed class QosEqualityComparer : IEqualityComparer<NetworkDeliveryType>
{
    public bool Equals(NetworkDeliveryType left, NetworkDeliveryType right) => left == right;

    public int GetHashCode(NetworkDeliveryType deliveryType) => (int)deliveryType;
}
