using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using BackendPlatform.Service;
using Engine;

namespace App;

/// <summary>
/// The backend that a game talks to. When the one on this computer does not run, the game starts it, and again when it ends.
/// </summary>
/// <param name="chosen">Null for the backend that keeps its data in the folder.</param>
/// <param name="start">Starts one that listens at this address, or uses this folder.</param>
internal sealed class GameBackend(Uri? chosen, string folder, Func<Process> start, SocketsHttpHandler? handler = null)
    : CheckedConnection(chosen, folder, handler)
{
    private const int startsAMinute = 3;
    private static readonly TimeSpan _startTimeout = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan _helloInterval = TimeSpan.FromMilliseconds(50);

    private readonly List<long> _starts = [];

    /// <summary>The one that this game started last, until somebody answers or it has ended.</summary>
    private Process? _starting;

    /// <summary>Why the last one could not start.</summary>
    private string _problem = "";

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
            if (await SayHello() is { } answer && (answer.backend != null || startFailed || _starting == null))
            {
                _starting = null;
                if (answer.backend != null && address.IsLoopback)
                    _ = Attend();
                return answer;
            }
            if (!BackendOption.IsOwn(address) || _hasOperator)
                return CannotBeReached();
            if (startFailed)
                return new(null, await ReadProblem());
            if (_starting == null && !TryStart())
                return new(null, _problem);
            if (Stopwatch.GetElapsedTime(searchStart) > _startTimeout)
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
            using var answer = await client.GetAsync(new Uri(address, ServiceHttp.attendPath), HttpCompletionOption.ResponseHeadersRead);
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

    private bool TryStart()
    {
        _starts.RemoveAll(static time => Stopwatch.GetElapsedTime(time) > TimeSpan.FromMinutes(1));
        if (_starts.Count == startsAMinute)
        {
            if (_problem == "")
                _problem = "The backend ends again and again. Its log tells why.";
            return false;
        }
        _starts.Add(Stopwatch.GetTimestamp());
        try
        {
            _problem = "";
            _starting = start();
            Log.Info("Backend Started");
            return true;
        }
        catch (Win32Exception exception)
        {
            Log.Warning("Backend Not Started: " + exception.Message);
            _problem = "The backend cannot be started. The game's log tells why.";
            return false;
        }
    }

    /// <summary>Why the one that this game started has ended.</summary>
    private async Task<string> ReadProblem()
    {
        var output = (await _starting!.StandardError.ReadToEndAsync()).Trim();
        _starting = null;
        Log.Warning("Backend Ended At Its Start: " + output);
        bool isSentence = output != "" && !output.Contains('\n'); // and not a crash
        _problem = isSentence ? output : "The backend ended at its start. Its log tells why.";
        return _problem;
    }
}
