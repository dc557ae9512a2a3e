using System.Net;
using System.Security.Cryptography;
using System.Text;
using BackendPlatform.Service;

namespace App;

/// <summary>
/// Leads to a backend that has said who it is: nobody else may see a player's ticket or a server's key. Requests wait for that.
/// </summary>
internal class CheckedConnection : IBackendConnection
{
    private const int maxHelloBytes = 4096;
    private const int challengeDigits = 32;

    /// <summary>A busy backend is slow, and Windows needs two seconds to refuse a connection.</summary>
    private static readonly TimeSpan _helloTimeout = TimeSpan.FromSeconds(10);

    protected readonly Uri address;

    /// <summary>For requests that are no operations.</summary>
    protected HttpClient client => _client.Value;

    private readonly BackendRoute _route;
    private readonly Lazy<HttpClient> _client;
    private readonly HttpBackendConnection _connection;
    private readonly Lock _lock = new();
    private Task<Finding>? _search;

    /// <summary>Who answers at the address, or a sentence that says why nobody does.</summary>
    /// <param name="key">What the backend has proven to be; null for one that could not, as behind a proxy.</param>
    protected readonly record struct Finding(HelloAnswer? backend, string problem = "", string? key = null);

    /// <param name="greeter">How it connects to ask who answers; null for the usual way.</param>
    public CheckedConnection(Uri address, SocketsHttpHandler? greeter = null)
    {
        this.address = address;
        _route = new(address);
        _connection = new(address, _route.CreateHandler);
        _client = new(() =>
            new(greeter ?? _route.CreateGreeter())
            {
                BaseAddress = address,
                DefaultRequestHeaders = { { ServiceHttp.gameHeader, "1" } },
                Timeout = Timeout.InfiniteTimeSpan,
                MaxResponseContentBufferSize = maxHelloBytes,
            }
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
                        onIdentified(found.Result.key ?? address.Authority, "");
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

    /// <summary>Null when nothing listens there.</summary>
    protected async Task<Finding?> SayHello()
    {
        using var timeout = new CancellationTokenSource(_helloTimeout);
        try
        {
            var challenge = RandomNumberGenerator.GetHexString(challengeDigits);
            using var answer = await client.GetAsync($"{ServiceHttp.helloPath}?{BackendProof.challengeKey}={challenge}", timeout.Token);
            bool isBackend = answer.StatusCode == HttpStatusCode.OK;
            var hello = isBackend
                ? ServiceJson.Read<HelloAnswer>(Encoding.UTF8.GetString(await answer.Content.ReadAsByteArrayAsync(timeout.Token)))
                : null;
            return new(hello, DescribeStranger(), ReadKey(hello, challenge));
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

    private string? ReadKey(HelloAnswer? hello, string challenge) =>
        hello?.publicKey is { } key && _route.place is { } place && BackendProof.Verify(hello, place, challenge)
            ? Convert.ToHexStringLower(SHA256.HashData(key))
            : null;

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
