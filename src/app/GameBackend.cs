using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using System.Text;
using BackendPlatform.Service;
using Engine;

namespace App;

/// <summary>
/// The backend that a game talks to. When none runs on this computer, the game starts one, and again when that ends. Requests wait
/// for it.
/// </summary>
/// <param name="dataFolder">Where a backend that is started keeps its data; null for its usual folder.</param>
internal sealed class GameBackend(Uri address, string? dataFolder) : IBackendConnection
{
    private const int startsAMinute = 3;
    private const int maxHelloBytes = 4096;
    private static readonly TimeSpan _startTimeout = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan _helloTimeout = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan _helloInterval = TimeSpan.FromMilliseconds(50);

    private readonly HttpBackendConnection _connection = new(address);
    private readonly Lazy<HttpClient> _client = new(() =>
        new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = false })
        {
            BaseAddress = address,
            Timeout = Timeout.InfiniteTimeSpan,
            MaxResponseContentBufferSize = maxHelloBytes,
        }
    );
    private readonly List<long> _starts = [];
    private readonly Lock _lock = new();
    private Task<Finding>? _search;

    /// <summary>Who answers at the address, or a sentence that says why nobody does.</summary>
    private readonly record struct Finding(HelloAnswer? backend, string problem = "");

    /// <summary>Looks for the backend now, so that the first request finds it ready.</summary>
    public void Prepare() => Search();

    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer)
    {
        var build = BuildSettings.settings;
        Search()
            .ContinueWith(
                search =>
                {
                    if (GetProblem(search.Result, build) is { } problem)
                        onAnswer(false, problem);
                    else
                        _connection.Send(path, credential, body, onAnswer);
                },
                TaskScheduler.Default
            );
    }

    /// <summary>Null when it is a backend of this build: nobody else may see a request.</summary>
    private string? GetProblem(Finding finding, BuildSettings? build)
    {
        if (finding.backend is not { } backend)
            return finding.problem;
        if (backend.titleId != build?.playfabTitleId)
            return DescribeStranger();
        return backend.version == build.serverCompatabilityVersion
            ? null
            : $"The backend at {address.Authority} is of version {backend.version}, the game of version {build.serverCompatabilityVersion}.";
    }

    private string DescribeStranger() =>
        $"Something else than the game's backend answers at {address.Authority}. Choose another one with --backend.";

    /// <summary>A search that found nobody is repeated by the next request.</summary>
    private Task<Finding> Search()
    {
        lock (_lock)
            if (_search is null or { IsCompleted: true, Result.backend: null })
                _search = Task.Run(FindOrStart);
        return _search;
    }

    private async Task<Finding> FindOrStart()
    {
        var start = Stopwatch.GetTimestamp();
        Process? started = null;
        while (true)
        {
            if (await SayHello() is { } answer)
            {
                if (answer.backend != null && address.IsLoopback)
                    _ = Attend();
                return answer;
            }
            if (!BackendOption.IsOwn(address))
                return new(null, $"The backend at {address.Authority} cannot be reached.");
            if (started == null)
            {
                if (!MayStart())
                    return new(null, "The backend ends again and again. Its log tells why.");
                started = StartBackend();
                if (started == null)
                    return new(null, "The backend cannot be started. The game's log tells why.");
            }
            // One that started at the same time may have been quicker, so this one's end is no failure yet.
            else if (started.HasExited && Stopwatch.GetElapsedTime(start) > _helloTimeout)
                return new(null, await ReadProblem(started));
            if (Stopwatch.GetElapsedTime(start) > _startTimeout)
                return new(null, "The backend does not start.");
            await Task.Delay(_helloInterval);
        }
    }

    /// <summary>Null when nothing listens there.</summary>
    private async Task<Finding?> SayHello()
    {
        using var timeout = new CancellationTokenSource(_helloTimeout);
        try
        {
            using var answer = await _client.Value.GetAsync(ServiceHttp.helloPath, timeout.Token);
            bool isBackend = answer.StatusCode == HttpStatusCode.OK;
            var hello = isBackend
                ? ServiceJson.Read<HelloAnswer>(Encoding.UTF8.GetString(await answer.Content.ReadAsByteArrayAsync(timeout.Token)))
                : null;
            return new(hello, DescribeStranger());
        }
        catch (HttpRequestException exception)
            when (exception.HttpRequestError is HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError)
        {
            return null;
        }
        catch (OperationCanceledException)
        {
            return new(null, $"The backend at {address.Authority} does not answer.");
        }
        catch (HttpRequestException)
        {
            return new(null, DescribeStranger());
        }
    }

    /// <summary>A backend that a game started ends when nobody attends any more. When it ends first, the game needs another one.</summary>
    private async Task Attend()
    {
        try
        {
            await using var stream = await _client.Value.GetStreamAsync(ServiceHttp.attendPath);
            await stream.CopyToAsync(Stream.Null);
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException)
        {
            Log.Info("The Backend Ended: " + exception.Message);
        }
        lock (_lock)
            _search = null;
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
