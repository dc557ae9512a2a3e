using System.Diagnostics;
using BackendPlatform.Service;

namespace Rig;

/// <summary>How long a player waited for each step, in seconds.</summary>
internal readonly record struct Visit(double login, double join, double chest)
{
    public static readonly Visit failed = new(double.PositiveInfinity, double.PositiveInfinity, double.PositiveInfinity);
}

/// <summary>A new player without the game, who logs in, joins a match and opens a chest.</summary>
internal sealed class Visitor(RealBackend backend, int serverPort, string key)
{
    private static readonly TimeSpan _pollInterval = TimeSpan.FromMilliseconds(5);
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(10);

    private readonly HttpBackendConnection _connection = RealBackend.Connect(backend.port);
    private string? _session;
    private Newcomer? _player;

    public async Task<Visit> Play()
    {
        try
        {
            return new(await Measure(LogIn), await Measure(Join), await Measure(OpenChest));
        }
        catch (Exception exception) when (exception is TimeoutException or InvalidOperationException)
        {
            Console.WriteLine("  a player gives up: " + exception.Message);
            return Visit.failed;
        }
    }

    public void Leave() => _player?.Leave();

    private static async Task<double> Measure(Func<Task> step)
    {
        var start = Stopwatch.GetTimestamp();
        await step();
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private async Task LogIn()
    {
        var request = new LoginRequest
        {
            titleId = BuildSettings.settings!.playfabTitleId,
            customId = $"{Guid.NewGuid()}",
            createAccount = true,
        };
        _session = (await Ask<LoginAnswer>("LoginWithCustomID", request)).sessionTicket;
    }

    private async Task Join()
    {
        var place = await Ask<MatchmakeAnswer>("Matchmake", new MatchmakeRequest());
        var ticket = place.ticket ?? throw new TimeoutException("No Place: " + place.status);
        _player = new Newcomer(serverPort, key, comesBack: true, ticket: ticket); // a busy machine can lose a new connection
        for (var start = Stopwatch.GetTimestamp(); !_player.isAdmitted; _player.RunFrame())
        {
            if (Stopwatch.GetElapsedTime(start) > _patience)
                throw new TimeoutException("The game server does not answer.");
            await Task.Delay(_pollInterval);
        }
    }

    private async Task OpenChest()
    {
        var answer = await Ask<ScriptAnswer>("ExecuteCloudScript", new ScriptRequest { functionName = "OpenFreeChest" });
        if (answer.functionResult?.TryGetProperty("success", out _) != true)
            throw new InvalidOperationException("The chest stays closed.");
    }

    private async Task<TAnswer> Ask<TAnswer>(string operation, object request)
    {
        var answer = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        _connection.Send(
            "client/" + operation,
            _session,
            ServiceJson.Write(request),
            (answered, text) =>
            {
                if (answered)
                    answer.SetResult(text);
                else
                    answer.SetException(new TimeoutException(text));
            }
        );
        var envelope = ServiceJson.Read<ServiceEnvelope<TAnswer>>(await answer.Task)!;
        return envelope.answer ?? throw new InvalidOperationException(envelope.error!.message);
    }
}
