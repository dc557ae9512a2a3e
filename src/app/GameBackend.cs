using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using BackendPlatform.Service;
using Engine;

namespace App;

/// <summary>
/// The backend that a game talks to. When none runs on this computer, the game starts one, and again when that ends.
/// </summary>
/// <param name="dataFolder">Where a backend that is started keeps its data; null for its usual folder.</param>
internal sealed class GameBackend(Uri address, string? dataFolder) : CheckedConnection(address)
{
    private const int startsAMinute = 3;
    private static readonly TimeSpan _startTimeout = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan _helloInterval = TimeSpan.FromMilliseconds(50);

    private readonly List<long> _starts = [];

    /// <summary>The one that this game started last, until somebody answers or it has ended.</summary>
    private Process? _starting;

    /// <summary>Somebody runs the backend by hand, and decides when it ends.</summary>
    private volatile bool _hasOperator;
    private bool _attends;

    /// <summary>Looks for the backend now, so that the first request finds it ready.</summary>
    public void Prepare() => Search();

    protected override async Task<Finding> Find()
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            // While both start, a busy machine can take too long even to refuse a connection.
            if (await SayHello() is { } answer && (answer.backend != null || _starting is not { HasExited: false }))
            {
                _starting = null;
                if (answer.backend != null && address.IsLoopback)
                    _ = Attend();
                return answer;
            }
            if (!BackendOption.IsOwn(address) || _hasOperator)
                return CannotBeReached();
            if (_starting == null)
            {
                if (!MayStart())
                    return new(null, "The backend ends again and again. Its log tells why.");
                _starting = StartBackend();
                if (_starting == null)
                    return new(null, "The backend cannot be started. The game's log tells why.");
            }
            // One that started at the same time may have been quicker, so this one's end is no failure yet.
            else if (_starting.HasExited && Stopwatch.GetElapsedTime(start) > helloTimeout)
            {
                var ended = _starting;
                _starting = null;
                return new(null, await ReadProblem(ended));
            }
            if (Stopwatch.GetElapsedTime(start) > _startTimeout)
                return new(null, "The backend does not start.");
            await Task.Delay(_helloInterval);
        }
    }

    /// <summary>A backend that a game started ends when nobody attends any more. When it ends first, the game needs another one.</summary>
    private async Task Attend()
    {
        if (Interlocked.Exchange(ref _attends, true))
            return;
        try
        {
            using var answer = await client.Value.GetAsync(ServiceHttp.attendPath, HttpCompletionOption.ResponseHeadersRead);
            _hasOperator = answer.StatusCode == HttpStatusCode.NotFound;
            await answer.Content.CopyToAsync(Stream.Null);
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException)
        {
            Log.Info("The Backend Ended: " + exception.Message);
        }
        _attends = false;
        if (_hasOperator)
            return;
        Forget();
        Prepare();
    }

    private bool MayStart()
    {
        _starts.RemoveAll(static time => Stopwatch.GetElapsedTime(time) > TimeSpan.FromMinutes(1));
        if (_starts.Count == startsAMinute)
            return false;
        _starts.Add(Stopwatch.GetTimestamp());
        return true;
    }

    private Process? StartBackend()
    {
        string[] data = dataFolder == null ? [] : ["--data", dataFolder];
        try
        {
            var backend = OwnProgram.Start(["backend", "--attended", "--port", $"{address.Port}", .. data]);
            Log.Info("Backend Started");
            return backend;
        }
        catch (Win32Exception exception)
        {
            Log.Error("Backend Not Started: " + exception.Message);
            return null;
        }
    }

    private static async Task<string> ReadProblem(Process backend)
    {
        var problem = (await backend.StandardError.ReadToEndAsync()).Trim();
        return problem == "" ? "The backend ended at its start. Its log tells why." : problem;
    }
}
