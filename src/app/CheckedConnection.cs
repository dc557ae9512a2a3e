using BackendPlatform.Service;

namespace App;

/// <summary>
/// Leads to a backend that has said who it is: nobody else may see a player's ticket or a server's key. Requests wait for that.
/// </summary>
internal class CheckedConnection : IBackendConnection
{
    /// <summary>A busy backend is slow, and Windows needs two seconds to refuse a connection.</summary>
    private static readonly TimeSpan _helloTimeout = TimeSpan.FromSeconds(10);

    /// <summary>Where the backend was last.</summary>
    protected Uri address => _connection.address;

    /// <summary>For requests that are no operations.</summary>
    protected HttpClient client => _client.Value;

    private readonly Func<Uri?> _locate;

    /// <summary>The name of a backend that cannot prove who it is. It stays the same when this computer's own one changes its port.</summary>
    private readonly string _plainName;
    private readonly BackendHandshake _handshake = new();
    private readonly Lazy<HttpClient> _client;
    private readonly HttpBackendConnection _connection;
    private readonly Lock _lock = new();
    private Task<Finding>? _search;

    /// <summary>Who answers, or a sentence that says why nobody does.</summary>
    protected readonly record struct Finding(HelloAnswer? backend, string problem = "");

    /// <param name="address">Null for the backend that keeps its data in the folder.</param>
    /// <param name="handler">How it connects; null for the usual way.</param>
    public CheckedConnection(Uri? address, string folder = "", SocketsHttpHandler? handler = null)
    {
        _locate = () => BackendOption.Locate(address, folder);
        var usual = address ?? BackendOption.GetLocalAddress(ServiceHttp.defaultPort);
        _plainName = usual.Authority;
        var shared = new Lazy<SocketsHttpHandler>(() =>
        {
            handler ??= HttpBackendConnection.CreateHandler(usual);
            _handshake.Protect(handler);
            return handler;
        });
        _connection = new(usual, () => shared.Value);
        _client = new(() =>
            new(shared.Value) { DefaultRequestHeaders = { { ServiceHttp.gameHeader, "1" } }, Timeout = Timeout.InfiniteTimeSpan }
        );
    }

    /// <summary>A backend that cannot prove who it is has the name of its address.</summary>
    public void Identify(Action<string?, string> onIdentified)
    {
        var build = BuildSettings.settings;
        Search()
            .ContinueWith(
                found =>
                {
                    if (GetProblem(found.Result, build) is { } problem)
                    {
                        Forget();
                        onIdentified(null, problem);
                    }
                    else
                        onIdentified(_handshake.key ?? _plainName, "");
                },
                TaskScheduler.Default
            );
    }

    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer)
    {
        var build = BuildSettings.settings;
        var search = Search();
        if (search.IsCompletedSuccessfully)
            SendChecked(search.Result);
        else
            search.ContinueWith(found => SendChecked(found.Result), TaskScheduler.Default);

        void SendChecked(Finding finding)
        {
            if (GetProblem(finding, build) is { } problem)
                OnAnswer(false, problem);
            else
                _connection.Send(path, credential, body, OnAnswer);
        }

        void OnAnswer(bool answered, string text)
        {
            if (!answered)
                Forget(); // somebody else may answer there next
            onAnswer(answered, text);
        }
    }

    /// <summary>Waits until all requests are answered, for a program that is about to end.</summary>
    public void Finish(TimeSpan timeout) => _connection.Finish(timeout);

    /// <summary>A search that found nobody is repeated by the next request.</summary>
    protected Task<Finding> Search()
    {
        lock (_lock)
            return _search = _search is null or { IsCompleted: true, Result.backend: null } ? Task.Run(Find) : _search;
    }

    /// <summary>The next request asks again who answers.</summary>
    protected void Forget()
    {
        lock (_lock)
            if (_search is { IsCompleted: true })
                _search = null;
    }

    protected virtual async Task<Finding> Find() => await SayHello() ?? CannotBeReached();

    protected Finding CannotBeReached() => new(null, $"The backend at {address.Authority} cannot be reached.");

    /// <summary>Null when nothing listens there, or whoever did has just ended.</summary>
    protected async Task<Finding?> SayHello()
    {
        if (_locate() is not { } found)
            return null;
        _connection.address = found;
        using var timeout = new CancellationTokenSource(_helloTimeout);
        string problem;
        try
        {
            // Opens a connection, unless there is one. The handshake brings the answer.
            using var answer = await client.GetAsync(
                new Uri(address, ServiceHttp.helloPath),
                HttpCompletionOption.ResponseHeadersRead,
                timeout.Token
            );
            return new(_handshake.hello);
        }
        catch (HttpRequestException exception)
            when (exception.HttpRequestError is HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError)
        {
            return null;
        }
        catch (OperationCanceledException)
        {
            problem = $"The backend at {address.Authority} does not answer.";
        }
        catch (HttpRequestException exception)
        {
            problem =
                exception.InnerException is BackendHandshake.OtherBackendException
                    ? $"Another backend than before answers at {address.Authority}. Start the program again to use it."
                    : DescribeStranger();
        }
        return _locate() == null ? null : new(null, problem);
    }

    /// <summary>Null when it is a backend of this build.</summary>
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
}
