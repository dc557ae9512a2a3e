using System.Net;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using HttpProtocols = Microsoft.AspNetCore.Server.Kestrel.Core.HttpProtocols;

namespace Backend;

/// <summary>Brings the backend's requests in over HTTP, and keeps a game server running beside it.</summary>
public sealed class BackendHost
{
    private const int maxRequestBytes = 64 * 1024;
    private const string credentialScheme = "Bearer ";
    private const string gamesPath = "client/GetCurrentGames";
    private const string fixedSettings = "--hostBuilder:reloadConfigOnChange=false";

    /// <summary>A web page can lead a name of its own to this computer, and the browser would let it talk to the backend.</summary>
    private const string onlyLocalNames = "--AllowedHosts=localhost;127.0.0.1;[::1]";

    private readonly BackendService _service;
    private readonly OwnServer? _server;
    private readonly Attendance? _attendance;
    private readonly ConnectionLimit _connections = new();
    private readonly TaskCompletionSource _ending = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <param name="server">Null for a backend without a game server of its own.</param>
    /// <param name="attended">Ends once no game uses it.</param>
    public BackendHost(BackendService service, OwnServer? server, bool attended)
    {
        _service = service;
        _server = server;
        _attendance = attended ? new(End) : null;
        if (_server != null)
            _service.onServerReported += _server.OnListed;
    }

    public void End() => _ending.TrySetResult();

    /// <summary>Runs until <see cref="End"/>. False when another program has the port.</summary>
    /// <param name="addresses">As "http://127.0.0.1:7780". Games on this computer use the first one.</param>
    /// <param name="folder">Its appsettings.json can name certificates.</param>
    /// <param name="onReady">Gets the port of the first address.</param>
    public async Task<bool> Run(string addresses, DataFolder folder, Action<int> onReady)
    {
        await using var web = Build(addresses, folder.path);
        try
        {
            await web.StartAsync();
        }
        catch (IOException exception) when (exception.InnerException is AddressInUseException)
        {
            return false;
        }
        int port = new Uri(web.Urls.First()).Port;
        folder.ShowPort(port);
        onReady(port);
        await _ending.Task;
        folder.HidePort();
        // The server says goodbye to the backend, so it goes first.
        await (_server?.End() ?? Task.CompletedTask);
        await web.StopAsync();
        _attendance?.Dispose();
        _connections.Dispose();
        return true;
    }

    private WebApplication Build(string addresses, string folder)
    {
        bool isLocal = addresses.Split(';').All(static address => Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback);
        string[] settings = isLocal ? [fixedSettings, onlyLocalNames] : [fixedSettings];
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions { ContentRootPath = folder, Args = settings });
        builder.Logging.ClearProviders().AddProvider(new HostLog());
        builder.Services.AddSingleton<IHostLifetime, OwnLifetime>();
        builder.WebHost.UseUrls(addresses);
        builder.WebHost.UseKestrelHttpsConfiguration();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = maxRequestBytes;
            kestrel.AddServerHeader = false;
            kestrel.ConfigureEndpointDefaults(endpoint =>
            {
                endpoint.Protocols = HttpProtocols.Http1; // a connection has one request at a time, so the limit counts both
                endpoint.Use(next => connection => _connections.Admit(connection, next));
            });
        });
        var web = builder.Build();
        web.MapGet(ServiceHttp.helloPath, context => context.Response.WriteAsync(ServiceJson.Write(Greet(context))));
        if (_attendance != null)
            web.MapGet(ServiceHttp.attendPath, context => Attend(context, _attendance, web.Lifetime.ApplicationStopping));
        web.MapPost("/client/{operation}", context => Answer(context, "client/"));
        web.MapPost("/server/{operation}", context => Answer(context, "server/"));
        return web;
    }

    private HelloAnswer Greet(HttpContext context) =>
        _service.Greet(GetPlace(context), context.Request.Query[BackendProof.challengeKey].ToString());

    private static string GetPlace(HttpContext context) =>
        context.Features.Get<ISslStreamFeature>()?.SslStream.LocalCertificate is { } certificate
            ? BackendProof.GetPlace(certificate)
            : BackendProof.GetPlace(context.Connection.LocalIpAddress ?? IPAddress.None, context.Connection.LocalPort);

    private async Task Answer(HttpContext context, string area)
    {
        // Browsers send other types from any page to any address without asking.
        if (!context.Request.HasJsonContentType())
        {
            context.Response.StatusCode = StatusCodes.Status415UnsupportedMediaType;
            return;
        }
        var path = area + context.Request.RouteValues["operation"];
        var connection = context.Connection;
        var caller = new Caller(connection.RemoteIpAddress ?? IPAddress.None, connection.LocalIpAddress ?? IPAddress.None);
        try
        {
            using var reader = new StreamReader(context.Request.Body, Encoding.UTF8);
            var body = await reader.ReadToEndAsync(context.RequestAborted);
            if (path == gamesPath && _server != null)
                await _server.WaitUntilListed();
            var answer = await _service.Answer(caller, path, GetCredential(context.Request), body, context.RequestAborted);
            context.Response.ContentType = "application/json";
            await context.Response.WriteAsync(answer);
        }
        catch (BadHttpRequestException exception)
        {
            context.Response.StatusCode = exception.StatusCode; // too long, most likely
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            // The caller has gone.
        }
    }

    private static string? GetCredential(HttpRequest request)
    {
        var header = request.Headers.Authorization.ToString();
        return header.StartsWith(credentialScheme, StringComparison.Ordinal) ? header[credentialScheme.Length..] : null;
    }

    private static async Task Attend(HttpContext context, Attendance attendance, CancellationToken stopping)
    {
        if (!context.Request.Headers.ContainsKey(ServiceHttp.gameHeader))
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        using var gone = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, stopping);
        await context.Response.Body.FlushAsync(CancellationToken.None);
        attendance.Enter();
        await Task.Delay(Timeout.Infinite, gone.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        attendance.Leave();
    }

    /// <summary>The program decides itself what signals do.</summary>
    private sealed class OwnLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
