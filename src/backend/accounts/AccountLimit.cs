using System.Net;
using System.Threading.RateLimiting;

namespace Backend;

/// <summary>How many accounts one machine may make. The backend's own machine may make any number.</summary>
internal sealed class AccountLimit : IDisposable
{
    private const int accountsPerHour = 100;

    private readonly PartitionedRateLimiter<IPAddress> _limiter = PartitionedRateLimiter.Create<IPAddress, IPAddress>(static address =>
        IPAddress.IsLoopback(address)
            ? RateLimitPartition.GetNoLimiter(address)
            : RateLimitPartition.GetFixedWindowLimiter(
                address,
                static _ => new() { PermitLimit = accountsPerHour, Window = TimeSpan.FromHours(1) }
            )
    );

    public bool AllowsAnother(IPAddress caller)
    {
        using var lease = _limiter.AttemptAcquire(caller.IsIPv4MappedToIPv6 ? caller.MapToIPv4() : caller);
        return lease.IsAcquired;
    }

    public void Dispose() => _limiter.Dispose();
}
