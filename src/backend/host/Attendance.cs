namespace Backend;

/// <summary>
/// Counts the games that use a backend which one of them started. They each keep a request open, so a crashed game leaves as surely
/// as one that quits.
/// </summary>
internal sealed class Attendance : IDisposable
{
    private static readonly TimeSpan _timeForFirst = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan _timeForNext = TimeSpan.FromSeconds(2);

    private readonly Lock _lock = new();
    private readonly Timer _timer;
    private int _count;

    /// <param name="onAbandoned">The last one left, or none ever came.</param>
    public Attendance(Action onAbandoned) => _timer = new(_ => onAbandoned(), null, _timeForFirst, Timeout.InfiniteTimeSpan);

    public void Enter() => Change(1);

    public void Leave() => Change(-1);

    public void Dispose() => _timer.Dispose();

    private void Change(int difference)
    {
        lock (_lock)
        {
            _count += difference;
            _timer.Change(_count == 0 ? _timeForNext : Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        }
    }
}
