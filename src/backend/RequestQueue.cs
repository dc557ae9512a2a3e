using System.Net;
using System.Threading.RateLimiting;

namespace Backend;

/// <summary>
/// Lets in one request after the other. An address has only its first one in the queue, so nobody waits for a flood from somewhere else. Writes
/// have a queue of their own before that, so a read waits for one of them at most. Waiting takes no thread.
/// </summary>
internal sealed class RequestQueue : IDisposable
{
    private readonly PartitionedRateLimiter<Request> _limiter = PartitionedRateLimiter.CreateChained(
        OneOf(static request => request),
        OneOf(static request => request.onlyReads ? request : default),
        OneOf(static _ => "all")
    );

    private readonly record struct Request(IPNetwork network, bool onlyReads);

    /// <summary>The request's turn has come, and lasts until the result is disposed.</summary>
    public ValueTask<RateLimitLease> Enter(Caller caller, bool onlyReads, CancellationToken cancelled) =>
        _limiter.AcquireAsync(new(caller.network, onlyReads), cancellationToken: cancelled);

    public void Dispose() => _limiter.Dispose();

    private static PartitionedRateLimiter<Request> OneOf<TGroup>(Func<Request, TGroup> getGroup)
        where TGroup : notnull =>
        PartitionedRateLimiter.Create<Request, TGroup>(request =>
            RateLimitPartition.GetConcurrencyLimiter(
                getGroup(request),
                static _ => new() { PermitLimit = 1, QueueLimit = int.MaxValue } // there is a limit of connections
            )
        );
}
