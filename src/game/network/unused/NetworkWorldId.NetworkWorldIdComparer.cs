namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Compares replicated objects by index, for hashed collections.</summary>
    public sealed class NetworkWorldIdComparer : IEqualityComparer<NetworkWorldId>
    {
        public bool Equals(NetworkWorldId? left, NetworkWorldId? right) => left?.index == right?.index;

        public int GetHashCode(NetworkWorldId id) => id.index;
    }
}
