using System.Net;
using System.Net.Sockets;

namespace Engine;

public static class IPAddresses
{
    /// <summary>
    /// What counts as one address in limits: an IPv4 address, or all IPv6 addresses that begin with the same 48 bits. That is the most that a
    /// home gets. Where homes get less, some neighbours share a limit, as they often share an IPv4 address.
    /// </summary>
    public static IPNetwork GetNetwork(this IPAddress address)
    {
        var simple = address.Simplify();
        return new(simple, simple.AddressFamily == AddressFamily.InterNetwork ? 32 : 48);
    }

    /// <summary>An IPv4 address that came in through an IPv6 socket is an IPv4 address.</summary>
    public static IPAddress Simplify(this IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
}
