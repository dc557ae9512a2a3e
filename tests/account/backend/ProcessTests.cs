using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using App;
using Backend;
using BackendPlatform.Service;

namespace Tests.BackendTests;

public sealed class ProcessTests
{
    private static readonly TimeSpan _endTimeout = TimeSpan.FromMinutes(1); // seconds, but for a busy machine

    /// <summary>A game that crashes closes its request as surely as one that quits.</summary>
    [TestCase(false)]
    [TestCase(true)]
    public async Task NothingOutlivesTheLastGame(bool backendIsKilled)
    {
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        using (var backend = new BackendProcess(folder, "--attended"))
        {
            using var page = new HttpClient { BaseAddress = backend.address };
            Assert.That((await page.GetAsync(ServiceHttp.attendPath)).StatusCode, Is.EqualTo(HttpStatusCode.NotFound));
            using var game = new HttpClient { BaseAddress = backend.address, DefaultRequestHeaders = { { ServiceHttp.gameHeader, "1" } } };
            var attendance = await game.GetStreamAsync(ServiceHttp.attendPath);
            int serverPort = FindServer(backend);
            if (backendIsKilled)
                backend.Kill();
            else
                attendance.Dispose();
            Assert.That(BackendProcess.WaitUntil(() => backend.hasEnded && IsFree(serverPort), _endTimeout), Is.True);
        }
        Assert.That(BackendProcess.WaitUntil(() => TryDelete(folder), _endTimeout), Is.True);
    }

    /// <summary>Windows needs two seconds to refuse a connection, and a firewall can leave it without an answer.</summary>
    [TestCase(0)]
    [TestCase(2.04)]
    [TestCase(5)]
    [TestCase(60)]
    public void AGameStartsItsBackendAndLogsInHoweverSlowlyConnectionsAreRefused(double refusalSeconds)
    {
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        var address = BackendProcess.FindFreeAddress();
        Process? backend = null;
        Play.OpenContent();
        var game = new GameBackend(
            address,
            folder,
            () => backend = BackendProcess.Start(address, folder, "--no-server"),
            MakeSlow(refusalSeconds, answerSeconds: 0)
        );
        var answer = Ask(game, BackendProcess.loginPath, BackendProcess.MakeLogin("a device of the tests"));
        backend?.Kill();
        backend?.WaitForExit();
        Directory.Delete(folder, recursive: true);
        Assert.That(answer, Does.Contain("SessionTicket"));
    }

    /// <summary>Two games may start at once, or one when the last one's backend has not quite ended.</summary>
    [Test]
    public async Task TheBackendOfAGameWaitsForTheFolderOfAnother()
    {
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        var other = new FileStream(Path.Combine(folder, "lock"), FileMode.Create, FileAccess.Write, FileShare.None);
        var start = Task.Run(() => new BackendProcess(folder, "--attended", "--no-server"));
        await Task.WhenAny(start, Task.Delay(2000)); // on a busy machine it finds the folder free, which is no failure
        other.Dispose();
        (await start).Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Otherwise the account of one seems gone while the other one plays.</summary>
    [Test]
    public void TwoUsersOfAComputerHaveABackendEach()
    {
        Play.OpenContent();
        string[] folders = [.. Enumerable.Range(0, 2).Select(static _ => Directory.CreateTempSubdirectory("backend").FullName)];
        Process[] backends = [.. folders.Select(static folder => BackendProcess.Start(address: null, folder, "--attended", "--no-server"))];
        foreach (var folder in folders)
        {
            Assert.That(BackendProcess.WaitUntil(() => DataFolder.FindPort(folder) != null, _endTimeout), Is.True);
            var game = new GameBackend(null, folder, static () => throw new InvalidOperationException());
            Assert.That(
                Ask(game, BackendProcess.loginPath, BackendProcess.MakeLogin("a device of the tests")),
                Does.Contain("SessionTicket")
            );
        }
        Assert.That(folders.Select(DataFolder.FindPort), Is.Unique);
        foreach (var backend in backends)
        {
            backend.Kill();
            backend.WaitForExit();
        }
        foreach (var folder in folders)
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>Only a backend that a game started is replaced when it ends, and none because it is slow.</summary>
    [Test]
    public void ABackendThatSomebodyStoppedStaysStopped()
    {
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        Play.OpenContent();
        using (var backend = new BackendProcess(folder, "--no-server"))
        {
            var game = new GameBackend(
                backend.address,
                folder,
                static () => throw new InvalidOperationException(),
                MakeSlow(refusalSeconds: 0, answerSeconds: 2.5)
            );
            Assert.That(Ask(game), Does.Contain("login has expired"));
            backend.Kill();
            for (int i = 0; i < 2; i++)
                Assert.That(Ask(game), Does.Contain("cannot be reached"));
        }
        Directory.Delete(folder, recursive: true);
    }

    private static SocketsHttpHandler MakeSlow(double refusalSeconds, double answerSeconds) =>
        new()
        {
            ConnectCallback = async (context, cancellation) =>
            {
                var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
                try
                {
                    await socket.ConnectAsync(context.DnsEndPoint, cancellation);
                }
                catch (SocketException)
                {
                    await Task.Delay(TimeSpan.FromSeconds(refusalSeconds), cancellation);
                    throw;
                }
                await Task.Delay(TimeSpan.FromSeconds(answerSeconds), cancellation);
                return new NetworkStream(socket, ownsSocket: true);
            },
        };

    private static string Ask(GameBackend game, string path = "client/GetUserInventory", object? request = null)
    {
        var answer = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        game.Send(path, null, ServiceJson.Write(request ?? new Nothing()), (_, text) => answer.SetResult(text));
        return answer.Task.Result;
    }

    /// <summary>The program on the backend's port may be another one.</summary>
    [Test]
    public void AServerShowsItsKeyOnlyToABackend()
    {
        using var stranger = new TcpListener(IPAddress.Loopback, 0);
        stranger.Start();
        using var server = StartServer($"{stranger.LocalEndpoint}", key: "key", out var folder);
        using var request = new StreamReader(stranger.AcceptTcpClient().GetStream());
        var line = request.ReadLine();
        server.Kill();
        server.WaitForExit();
        Directory.Delete(folder, recursive: true);
        Assert.That(line, Does.StartWith("GET /hello"));
    }

    [Test]
    public void AServerEndsWhenItsKeyFileHasNoKey()
    {
        using var server = StartServer("127.0.0.1:1", key: "the key\nof something else", out var folder);
        var sentence = server.StandardError.ReadToEnd();
        server.WaitForExit();
        Directory.Delete(folder, recursive: true);
        Assert.That(sentence, Does.StartWith("There is no server's key in "));
    }

    private static Process StartServer(string backend, string key, out string folder)
    {
        folder = Directory.CreateTempSubdirectory("server").FullName;
        var keyFile = Path.Combine(folder, "server.key");
        File.WriteAllText(keyFile, key);
        return Process.Start(
            new ProcessStartInfo(
                Path.Combine(AppContext.BaseDirectory, "skirmora"),
                ["server", "--backend", backend, "--key-file", keyFile, "--port", $"{FindFreePort()}"]
            )
            {
                RedirectStandardError = true,
                Environment = { ["XDG_CONFIG_HOME"] = folder },
            }
        )!;
    }

    private static int FindFreePort()
    {
        using var socket = new UdpClient(port: 0);
        return ((IPEndPoint)socket.Client.LocalEndPoint!).Port;
    }

    /// <summary>Otherwise its guests would wait for it, and its last settings would be lost.</summary>
    [Test]
    [Platform("Linux", Reason = "Windows has no such signal, and the env of a Mac no such option")]
    public void AHostWhoseConsoleIsClosedEndsAsWithItsWindow()
    {
        const int port = 7777;
        using var turn = new HostPort();
        var folder = Directory.CreateTempSubdirectory("host").FullName;
        // Under nohup, the host would inherit that it ignores the signal.
        using var host = Process.Start(
            new ProcessStartInfo("env", ["--default-signal=HUP", Path.Combine(AppContext.BaseDirectory, "skirmora"), "play", "--host"])
            {
                Environment = { ["XDG_CONFIG_HOME"] = folder },
            }
        )!;
        bool hasOpened = BackendProcess.WaitUntil(() => !IsFree(port), _endTimeout);
        using (var signal = Process.Start("kill", ["-HUP", $"{host.Id}"]))
            signal.WaitForExit();
        bool hasEnded = host.WaitForExit(_endTimeout);
        if (!hasEnded)
            host.Kill();
        Directory.Delete(folder, recursive: true);
        Assert.That((hasOpened, hasEnded, hasEnded ? host.ExitCode : -1), Is.EqualTo((true, true, 0)));
    }

    /// <summary>The server frees its port a moment before it writes its last file.</summary>
    private static bool TryDelete(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>The list waits for the server that the backend starts.</summary>
    private static int FindServer(BackendProcess backend)
    {
        var request = new GamesRequest { buildVersion = "1.0.0", gameMode = "Standard" };
        var login = backend.LogIn("a device of the tests")!;
        var games = backend.Ask<GamesAnswer>("client/GetCurrentGames", login.sessionTicket, request)!.answer!.games;
        Assert.That(games, Has.Count.EqualTo(1));
        Assert.That(IsFree(games[0].serverPort!.Value), Is.False);
        return games[0].serverPort!.Value;
    }

    private static bool IsFree(int port)
    {
        try
        {
            using var socket = new UdpClient(new IPEndPoint(IPAddress.Any, port));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
