/*
 * Fills a fresh database by logging in thousands of devices directly at the service, then puts the
 * same service behind HTTP and lets some of those accounts call it at a steady rate. Run owns the
 * whole course: it opens the service, starts the host, collects the sorted times from Play, ends
 * the host and deletes the folder. Ask turns each callback into a task that carries the call's
 * duration, and a refused call ends the benchmark with an exception.
 */
using System.Diagnostics;
using Backend;
using BackendPlatform.Service;
using Engine;

namespace Bench;

/// <summary>Measures how long players wait for the backend: over HTTP, with many accounts stored, for a minute.</summary>
internal static class BackendBench
{
    private const int storedAccounts = 10_000;
    private const int players = 200;
    private const int callsPerSecond = 50;
    private const int seconds = 60;
    private const int warmUpSeconds = 5;
    private const int port = 7790;

    /// <summary>What games ask between matches. Names change and invites are made, so a part of the calls writes.</summary>
    private static readonly (string operation, Func<int, object> makeRequest)[] _calls =
    [
        ("GetUserInventory", static _ => new Nothing()),
        ("GetFriendsList", static _ => new Nothing()),
        ("GetStoreItems", static _ => new StoreRequest { storeId = "CoinStore" }),
        ("GetLeaderboard", static _ => new LeaderboardRequest { statisticName = "Kills_Daily", maxResultsCount = 10 }),
        ("GetCurrentGames", static _ => new GamesRequest { buildVersion = "1.0.0", gameMode = "Standard" }),
        ("UpdateUserTitleDisplayName", static call => new DisplayNameMessage { displayName = "Player " + call }),
        ("CreateInvite", static _ => new Nothing()),
    ];

    public static void Run()
    {
        Resources.Open(ContentFolder.path, typeof(Game.Startup).Assembly);
        var catalogue = CatalogueReader.Read()!;
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        var file = Path.Combine(folder, "players.db");
        using (var service = BackendService.Open(catalogue, new("key"), file, TimeProvider.System, new(seed: 1), out _)!)
        {
            var start = Stopwatch.GetTimestamp();
            // ToArray makes the logins happen here, within the measured time; Select alone would
            // put them off.
            var tickets = Enumerable.Range(0, storedAccounts).Select(number => LogIn(service, catalogue, number)).ToArray();
            Print("a first login, without network", Stopwatch.GetElapsedTime(start).TotalMilliseconds / storedAccounts);

            var host = new BackendHost(service, server: null, attended: false);
            using var data = DataFolder.Open(folder, out _)!;
            // The task runs until End is called, so it is kept and waited for before the service
            // is disposed.
            var run = host.Run($"http://127.0.0.1:{port}", data, static _ => { });
            // Only the first 200 accounts call. The others are there to fill the database.
            var times = Play(tickets[..players]).Result;
            host.End();
            run.Wait();
            // 60 seconds of 50 calls leave 3000 times, so this is entry 1500 and the next line
            // prints entry 2970.
            Print("a call, median", times[times.Length / 2]);
            Print("a call, 99 of 100", times[times.Length * 99 / 100]);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Goes straight to the service and waits for the answer, so logins run one after another. The
    /// padded number gives each device its own id and therefore its own account.
    /// </summary>
    private static string LogIn(BackendService service, Catalogue catalogue, int number)
    {
        var request = new LoginRequest
        {
            titleId = catalogue.titleId,
            customId = $"device number {number:D8}",
            createAccount = true,
        };
        var answer = service.Answer(Caller.local, "client/LoginWithCustomID", null, ServiceJson.Write(request)).Result;
        return ServiceJson.Read<ServiceEnvelope<LoginAnswer>>(answer)!.answer!.sessionTicket;
    }

    /// <summary>The milliseconds of each call after a warm-up, sorted.</summary>
    private static async Task<double[]> Play(string[] tickets)
    {
        var connection = new HttpBackendConnection(new($"http://127.0.0.1:{port}"));
        var calls = new List<Task<double>>();
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1.0 / callsPerSecond));
        for (int call = 0; call < callsPerSecond * (warmUpSeconds + seconds); call++)
        {
            await timer.WaitForNextTickAsync();
            // Seven operations and 200 tickets share no factor, so each player gets round to each
            // operation within 1400 of the 3250 calls.
            var (operation, makeRequest) = _calls[call % _calls.Length];
            // The call is not awaited here: a slow answer does not hold back the next call, and
            // calls may overlap as those of real players do.
            calls.Add(Ask(connection, "client/" + operation, tickets[call % tickets.Length], makeRequest(call)));
        }
        // WhenAll keeps the order of sending, so the first 250 entries are the warm-up. They must
        // be skipped before sorting, or the fastest calls would be dropped instead.
        return (await Task.WhenAll(calls)).Skip(callsPerSecond * warmUpSeconds).Order().ToArray();
    }

    private static Task<double> Ask(HttpBackendConnection connection, string path, string ticket, object request)
    {
        // The clock starts before the request is serialised and stops after the answer is parsed,
        // so both count as waiting.
        long start = Stopwatch.GetTimestamp();
        var time = new TaskCompletionSource<double>();
        connection.Send(
            path,
            ticket,
            ServiceJson.Write(request),
            (answered, text) =>
            {
                if (answered && ServiceJson.Read<ServiceEnvelope<object>>(text)?.error == null)
                    time.SetResult(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                else
                    time.SetException(new InvalidOperationException($"{path}: {text}"));
            }
        );
        return time.Task;
    }

    private static void Print(string name, double milliseconds) => Console.WriteLine($"  {name, -44}{milliseconds, 8:F2} ms");
}
