using System.Net;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;

namespace Backend;

/// <summary>
/// How many connections may be open, in all and from one address. Each needs a file handle, and a backend that finds none left ends.
/// </summary>
internal sealed class ConnectionLimit : IDisposable
{
    private const int maxConnections = 3000; // where Linux is most thrifty, it gives a program 4096 file handles

    /// <summary>Enough for a whole school, whose games share an address.</summary>
    private const int maxFromAddress = 1000;

    private readonly PartitionedRateLimiter<IPNetwork> _limiter = PartitionedRateLimiter.CreateChained(
        Limit(static network => network, maxFromAddress),
        Limit(static _ => "all", maxConnections)
    );

    /// <summary>Disconnects whoever comes on top of that.</summary>
    public async Task Admit(ConnectionContext connection, ConnectionDelegate next)
    {
        using var place = _limiter.AttemptAcquire(Caller.GetNetwork(((IPEndPoint)connection.RemoteEndPoint!).Address));
        if (place.IsAcquired)
            await next(connection);
    }

    public void Dispose() => _limiter.Dispose();

    private static PartitionedRateLimiter<IPNetwork> Limit<TGroup>(Func<IPNetwork, TGroup> getGroup, int most)
        where TGroup : notnull =>
        PartitionedRateLimiter.Create<IPNetwork, TGroup>(network =>
            RateLimitPartition.GetConcurrencyLimiter(getGroup(network), _ => new() { PermitLimit = most })
        );
}
