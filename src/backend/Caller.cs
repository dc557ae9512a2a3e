using System.Net;
using System.Net.Sockets;

namespace Backend;

/// <summary>Who sent a request, and the backend's own address at which it came in.</summary>
public readonly record struct Caller(IPAddress address, IPAddress backendAddress)
{
    /// <summary>A program on the backend's own machine.</summary>
    public static readonly Caller local = new(IPAddress.Loopback, IPAddress.Loopback);

    public bool isLocal => IPAddress.IsLoopback(address);

    public IPNetwork network => GetNetwork(address);

    /// <summary>
    /// What counts as one address in limits. An internet connection has one IPv4 address, but 64 bits of IPv6 addresses, from which its
    /// computers choose at will.
    /// </summary>
    public static IPNetwork GetNetwork(IPAddress address)
    {
        var simple = Simplify(address);
        return new(simple, simple.AddressFamily == AddressFamily.InterNetwork ? 32 : 64);
    }

    /// <summary>An IPv4 address that came in through an IPv6 socket is an IPv4 address.</summary>
    public static IPAddress Simplify(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
}
