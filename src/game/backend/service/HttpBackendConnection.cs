using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace BackendPlatform.Service;

/// <summary>Leads to a backend service over HTTP, see <see cref="ServiceHttp"/>.</summary>
public sealed class HttpBackendConnection : IBackendConnection
{
    private const int timeoutSeconds = 10;
    private const int maxAnswerBytes = 4 << 20;

    /// <summary>Without a path.</summary>
    public Uri address { get; set; }

    /// <summary>Made by the first request, off the main thread: it takes long enough to hold up a frame.</summary>
    private readonly Lazy<HttpClient> _client;

    /// <summary>Requests that have no answer yet.</summary>
    private readonly List<Task> _open = [];

    private readonly Func<SocketsHttpHandler> _createHandler;

    /// <param name="createHandler">How it connects; null for the usual way.</param>
    public HttpBackendConnection(Uri address, Func<SocketsHttpHandler>? createHandler = null)
    {
        this.address = address;
        _createHandler = createHandler ?? (() => CreateHandler(address));
        _client = new(CreateClient);
    }

    private HttpClient CreateClient() =>
        new(_createHandler()) { Timeout = TimeSpan.FromSeconds(timeoutSeconds), MaxResponseContentBufferSize = maxAnswerBytes };

    /// <summary>A redirect, or a proxy without HTTPS, would hand the player's ticket to somebody else in the clear.</summary>
    public static SocketsHttpHandler CreateHandler(Uri address) =>
        new()
        {
            AllowAutoRedirect = false,
            UseProxy = address.Scheme == Uri.UriSchemeHttps && !address.IsLoopback,
            UseCookies = false,
        };

    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer)
    {
        var request = Task.Run(() => Answer(path, credential, body, onAnswer));
        lock (_open)
        {
            _open.RemoveAll(static task => task.IsCompleted);
            _open.Add(request);
        }
    }

    /// <summary>Waits until all requests are answered, for a program that is about to end.</summary>
    public void Finish(TimeSpan timeout)
    {
        Task[] open;
        lock (_open)
            open = [.. _open];
        Task.WaitAll(open, timeout);
    }

    private async Task Answer(string path, string? credential, string body, Action<bool, string> onAnswer)
    {
        var (answered, text) = await Ask(path, credential, body).ConfigureAwait(false);
        onAnswer(answered, text);
    }

    private async Task<(bool answered, string text)> Ask(string path, string? credential, string body)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(address, path));
        request.Content = new StringContent(body, Encoding.UTF8, "application/json");
        try
        {
            if (credential != null)
                request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", credential);
            using var answer = await _client.Value.SendAsync(request).ConfigureAwait(false);
            return answer.StatusCode == HttpStatusCode.OK
                ? (true, Encoding.UTF8.GetString(await answer.Content.ReadAsByteArrayAsync().ConfigureAwait(false)))
                : (false, $"The backend refused the request, with status {(int)answer.StatusCode}.");
        }
        catch (HttpRequestException exception)
        {
            Log.Info("Request Failed: " + exception.Message);
            return (false, $"The backend at {address.Authority} cannot be reached.");
        }
        catch (FormatException exception) // a credential from a file or another backend may have any characters
        {
            return (false, "The request cannot be sent: " + exception.Message);
        }
        catch (OperationCanceledException)
        {
            return (false, $"The backend at {address.Authority} does not answer.");
        }
    }
}
