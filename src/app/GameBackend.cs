using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using BackendPlatform.Service;
using Engine;

namespace App;

/// <summary>
/// The backend that a game talks to. When none runs on this computer, the game starts one, and again when that ends.
/// </summary>
/// <param name="start">Starts one that listens at this address.</param>
internal sealed class GameBackend(Uri address, Func<Process> start, SocketsHttpHandler? handler = null)
    : CheckedConnection(address, handler)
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
        var searchStart = Stopwatch.GetTimestamp();
        while (true)
        {
            // Asked first: when it ended because another one was quicker, that one answers now.
            bool startFailed = _starting is { HasExited: true };
            var answer = await Greet();
            if (answer is { } found && (found.backend != null || startFailed || _starting == null))
            {
                _starting = null;
                if (found.backend != null && address.IsLoopback)
                    _ = Attend();
                return found;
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
            else if (startFailed)
            {
                var ended = _starting;
                _starting = null;
                return new(null, await ReadProblem(ended));
            }
            if (Stopwatch.GetElapsedTime(searchStart) > _startTimeout)
                return new(null, "The backend does not start.");
            await Task.Delay(_helloInterval);
        }
    }

    /// <summary>Null also when whoever listened has just ended.</summary>
    private async Task<Finding?> Greet()
    {
        var answer = MayListen() ? await SayHello() : null;
        return answer is { backend: null } && !MayListen() ? null : answer;
    }

    private bool MayListen() => !BackendOption.IsOwn(address) || LocalPort.HasListener(address.Port) != false;

    /// <summary>A backend that a game started ends when nobody attends any more. When it ends first, the game needs another one.</summary>
    private async Task Attend()
    {
        if (Interlocked.Exchange(ref _attends, true))
            return;
        try
        {
            using var answer = await client.GetAsync(ServiceHttp.attendPath, HttpCompletionOption.ResponseHeadersRead);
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
        try
        {
            var backend = start();
            Log.Info("Backend Started");
            return backend;
        }
        catch (Win32Exception exception)
        {
            Log.Warning("Backend Not Started: " + exception.Message);
            return null;
        }
    }

    private static async Task<string> ReadProblem(Process backend)
    {
        var problem = (await backend.StandardError.ReadToEndAsync()).Trim();
        return problem == "" ? "The backend ended at its start. Its log tells why." : problem;
    }
}
