/*
 * Starts real processes and checks how they end and how they treat each other: a backend with the
 * game server it starts, a game whose backend is gone, and a server that meets a stranger in place
 * of its backend. Processes end in their own time, so the first test polls with a deadline instead
 * of checking once. Each test works in its own temporary folder, which can be deleted only after
 * the processes have stopped writing there.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using App;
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
            using var game = new HttpClient { BaseAddress = backend.address };
            // Returns as soon as the response headers are there. The stream stays open and stands
            // for the game's presence until it is disposed.
            var attendance = await game.GetStreamAsync(ServiceHttp.attendPath);
            // Must come before the backend ends, because only the backend can tell the server's
            // port.
            int serverPort = FindServer(backend);
            if (backendIsKilled)
                backend.Kill();
            else
                attendance.Dispose();
            // The server is a process of its own, so the end of the backend proves nothing about
            // it; its port has to become free as well.
            Assert.That(BackendProcess.WaitUntil(() => backend.hasEnded && IsFree(serverPort), _endTimeout), Is.True);
        }
        Assert.That(BackendProcess.WaitUntil(() => TryDelete(folder), _endTimeout), Is.True);
    }

    /// <summary>Only a backend that a game started is replaced when it ends.</summary>
    [Test]
    public void ABackendThatSomebodyStoppedStaysStopped()
    {
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        Play.OpenContent();
        using (var backend = new BackendProcess(folder, "--no-server"))
        {
            var game = new GameBackend(backend.address, folder);
            // This answer shows that the backend was reached before it is killed, so the later
            // failures come from the kill.
            Assert.That(Ask(game), Does.Contain("login has expired"));
            backend.Kill();
            // The second call would reach a backend that the first one had started again.
            for (int i = 0; i < 2; i++)
                Assert.That(Ask(game), Does.Contain("cannot be reached"));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Turns the callback into a blocking call. The flag for success is dropped, so callers tell an
    /// answer from a failure by its text.
    /// </summary>
    private static string Ask(GameBackend game)
    {
        var answer = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        game.Send("client/GetUserInventory", null, "{}", (_, text) => answer.SetResult(text));
        return answer.Task.Result;
    }

    /// <summary>The program on the backend's port may be another one.</summary>
    [Test]
    public void AServerShowsItsKeyOnlyToABackend()
    {
        var folder = Directory.CreateTempSubdirectory("server").FullName;
        var keyFile = Path.Combine(folder, "server.key");
        File.WriteAllText(keyFile, "the key");
        // Port 0 lets the system choose a free port, which LocalEndpoint then names for the
        // arguments.
        using var stranger = new TcpListener(IPAddress.Loopback, 0);
        stranger.Start();
        string[] arguments = ["server", "--backend", $"{stranger.LocalEndpoint}", "--key-file", keyFile, "--port", "7790"];
        using var server = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "skirmora"), arguments)
            {
                Environment = { ["XDG_CONFIG_HOME"] = folder },
            }
        )!;
        // Blocks until the server connects. The stranger never replies, so what is read here is
        // the server's opening request.
        using var request = new StreamReader(stranger.AcceptTcpClient().GetStream());
        var line = request.ReadLine();
        server.Kill();
        // Kill does not wait for the end, and the process may still use the folder until then.
        server.WaitForExit();
        Directory.Delete(folder, recursive: true);
        Assert.That(line, Does.StartWith("GET /hello"));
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
        // Shows that IsFree notices a running server; otherwise its later success would mean
        // nothing.
        Assert.That(IsFree(games[0].serverPort!.Value), Is.False);
        return games[0].serverPort!.Value;
    }

    /// <summary>
    /// Tries to bind the port, which fails while another socket holds it. The probe is closed on
    /// return, so it does not occupy the port itself.
    /// </summary>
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
