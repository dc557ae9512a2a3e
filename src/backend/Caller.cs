using System.Net;
using System.Net.Sockets;

namespace Backend;

/// <summary>Who sent a request, and the backend's own address at which it came in.</summary>
public readonly record struct Caller(IPAddress address, IPAddress backendAddress)
{
    /// <summary>A program on the backend's own machine.</summary>
    public static readonly Caller local = new(IPAddress.Loopback, IPAddress.Loopback);

    // The networks behind routers.
    private static readonly IPNetwork[] _private =
    [
        new(new([10, 0, 0, 0]), 8),
        new(new([172, 16, 0, 0]), 12),
        new(new([192, 168, 0, 0]), 16),
    ];

    public bool isLocal => IPAddress.IsLoopback(address);

    /// <summary>A router forwards the backend's port, so the caller cannot use the address at which the backend was reached.</summary>
    public bool isForwarded => !isLocal && !IsPrivate(address) && IsPrivate(backendAddress);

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

    private static bool IsPrivate(IPAddress address) => Array.Exists(_private, network => network.Contains(Simplify(address)));

    /// <summary>An IPv4 address that came in through an IPv6 socket is an IPv4 address.</summary>
    public static IPAddress Simplify(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
}
