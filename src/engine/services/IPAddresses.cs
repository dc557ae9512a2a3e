using System.Net;
using System.Net.Sockets;

namespace Engine;

public static class IPAddresses
{
    /// <summary>
    /// What counts as one address in limits. An internet connection has one IPv4 address, but 64 bits of IPv6 addresses, from which its
    /// computers choose at will.
    /// </summary>
    public static IPNetwork GetNetwork(this IPAddress address)
    {
        var simple = address.Simplify();
        return new(simple, simple.AddressFamily == AddressFamily.InterNetwork ? 32 : 64);
    }

    /// <summary>An IPv4 address that came in through an IPv6 socket is an IPv4 address.</summary>
    public static IPAddress Simplify(this IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
}
