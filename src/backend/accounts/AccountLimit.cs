using System.Net;
using System.Threading.RateLimiting;

namespace Backend;

/// <summary>How many accounts may be made from one address. The backend's own machine may make any number.</summary>
internal sealed class AccountLimit : IDisposable
{
    private const int accountsPerHour = 100;

    private readonly PartitionedRateLimiter<Caller> _limiter = PartitionedRateLimiter.Create<Caller, IPNetwork>(static caller =>
        caller.isLocal
            ? RateLimitPartition.GetNoLimiter(caller.network)
            : RateLimitPartition.GetFixedWindowLimiter(
                caller.network,
                static _ => new() { PermitLimit = accountsPerHour, Window = TimeSpan.FromHours(1) }
            )
    );

    public bool AllowsAnother(Caller caller)
    {
        using var lease = _limiter.AttemptAcquire(caller);
        return lease.IsAcquired;
    }

    public void Dispose() => _limiter.Dispose();
}
