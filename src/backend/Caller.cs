using System.Net;

namespace Backend;

/// <summary>Who sent a request, and the backend's own address at which it came in.</summary>
public readonly record struct Caller(IPAddress address, IPAddress backendAddress)
{
    /// <summary>A program on the backend's own machine.</summary>
    public static readonly Caller local = new(IPAddress.Loopback, IPAddress.Loopback);

    public bool isLocal => IPAddress.IsLoopback(address);
}
