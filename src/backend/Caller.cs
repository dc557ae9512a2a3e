using System.Net;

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

    public IPNetwork network => address.GetNetwork();

    private static bool IsPrivate(IPAddress address) => Array.Exists(_private, network => network.Contains(address.Simplify()));
}
