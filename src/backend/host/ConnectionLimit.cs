using System.Net;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;

namespace Backend;

/// <summary>
/// How many connections may be open, in all and from one address. Each needs a file handle, and a backend that finds none left ends.
/// </summary>
internal sealed class ConnectionLimit : IDisposable
{
    // In all 3,000: where Linux is most thrifty, it gives a program 4,096 file handles.
    private readonly PartitionedRateLimiter<IPNetwork> _reserved = Share(1000, mostForAddress: 10);

    /// <summary>What an address needs beyond its reserved places: enough for a whole school, whose games share an address.</summary>
    private readonly PartitionedRateLimiter<IPNetwork> _common = Share(2000, mostForAddress: 990);

    /// <summary>Disconnects whoever comes on top of that.</summary>
    public async Task Admit(ConnectionContext connection, ConnectionDelegate next)
    {
        var network = ((IPEndPoint)connection.RemoteEndPoint!).Address.GetNetwork();
        using var reserved = _reserved.AttemptAcquire(network);
        using var common = reserved.IsAcquired ? null : _common.AttemptAcquire(network);
        if (common is not { IsAcquired: false })
            await next(connection);
    }

    public void Dispose()
    {
        _reserved.Dispose();
        _common.Dispose();
    }

    private static PartitionedRateLimiter<IPNetwork> Share(int places, int mostForAddress) =>
        PartitionedRateLimiter.CreateChained(Limit(static network => network, mostForAddress), Limit(static _ => "all", places));

    private static PartitionedRateLimiter<IPNetwork> Limit<TGroup>(Func<IPNetwork, TGroup> getGroup, int most)
        where TGroup : notnull =>
        PartitionedRateLimiter.Create<IPNetwork, TGroup>(network =>
            RateLimitPartition.GetConcurrencyLimiter(getGroup(network), _ => new() { PermitLimit = most })
        );
}
