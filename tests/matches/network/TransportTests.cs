/*
 * Checks how connections are made, refused, timed out and taken back, and to whom the game's
 * sockets listen. Most tests build a NetworkMatch, let simulated time pass with Advance and then
 * look into one peer with Run. Code given to Run sees that peer's own static state, so the same
 * expression has different results on the server and on a client. Its lambdas are static and get
 * outside values only as an argument. The last test leaves the simulation and uses real threads
 * and real time.
 */
using System.Diagnostics;
using System.Net;
using System.Net.NetworkInformation;
using BackendPlatform.Server;
using Game;

namespace Tests.OfNetwork;

public class TransportTests
{
    /// <summary>With tickets, <see cref="WorldTests"/> covers the same.</summary>
    [Test]
    public void GuestsJoinAHostWithoutTicketsDespiteLatencyAndPacketLoss()
    {
        using var match = new NetworkMatch(delay: 0.15, loss: 0.05f, hosted: true, hasTickets: false);
        for (int guest = 0; guest < 8; guest++)
            match.Join(ticket: "");
        match.Advance(seconds: 5);
        Assert.That(match.clients.ConvertAll(static client => client.Run(static () => Rover.all.Count)), Is.All.EqualTo(8));
    }

    [Test]
    public void AClientTimesOutWhenItsServerIsSilentForTenSeconds()
    {
        using var match = new NetworkMatch(clients: 1);
        match.Advance(seconds: 0.5);
        // Only the client is stepped, so the server neither runs nor answers. After 9 seconds the
        // client must still wait; the next 2 bring the silence to 11, past the limit of ten.
        Peer.Step(seconds: 9, frames: 75, match.clients[0]);
        Assert.That(match.clients[0].Run(static () => RoverGame.instance.disconnections), Is.Empty);
        Peer.Step(seconds: 2, frames: 17, match.clients[0]);
        Assert.That(match.clients[0].Run(static () => RoverGame.instance.disconnections), Is.EqualTo(new[] { "Connection Timed Out" }));
    }

    [Test]
    public void TheServerDropsClientsSilentForNinetySeconds()
    {
        using var match = new NetworkMatch(clients: 2);
        match.Advance(seconds: 50);
        // A request from the second client at 50 seconds restarts its idle time. At 95 seconds it
        // has been silent for 45, but the first client for all 95, so only the first is dropped
        // and removed from the backend.
        match.clients[1].Run(static () => Rover.all.Find(static rover => rover.localOwner)!.SetColor(1));
        match.Advance(seconds: 45);
        Assert.That(
            match.clients.ConvertAll(static client => client.Run(static () => RoverGame.instance.disconnections)),
            Is.EqualTo(new[] { new[] { "Idle" }, [] })
        );
        Assert.That(match.server.Run(static () => RoverGame.instance.backend.removed), Is.EqualTo(new[] { "1" }));
    }

    [TestCase("::1", true), TestCase("", false)]
    public void AClientTriesTheSecondAddressWhenTheFirstDoesNotAnswer(string ipV6, bool arrives)
    {
        using var match = new NetworkMatch();
        // This peer stands in for the server and is not part of the match, so the loop has to run
        // it by hand in turn with the match. The 400 frames are 8 simulated seconds, in which the
        // client has to give up the first address and try the second, or report its failure if
        // there is none.
        using var server = new RawPeer(addressV4: "127.0.0.9");
        var client = match.Join("1 Player", server.port, ipV6);
        for (var frame = 0; frame < 400; frame++)
        {
            server.RunFrame();
            match.Advance(frames: 1);
        }
        Assert.That(server.isConnected, Is.EqualTo(arrives));
        Assert.That(client.Run(static () => RoverGame.instance.disconnections), Is.EqualTo(arrives ? [] : new[] { "Connection Failed" }));
    }

    [Test]
    public void AFullServerRefusesConnections()
    {
        // The limit must be set before the match starts the server. The variables are emptied
        // again right afterwards, and the limit of two still has to hold.
        Peer.Take("server")
            .Run(static () => SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string> { ["maxPlayers"] = "2" }));
        using var match = new NetworkMatch(clients: 1);
        match.server.Run(static () => SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>()));
        match.Advance(seconds: 0.5);
        match.Join("2 Player");
        // Both join before the next frame, when one place is left. The third player gets as far as
        // being told that there is no place; the fourth comes when the server is already full and
        // sees only a failed connection.
        match.Join("3 Player At The Same Time");
        match.Advance(seconds: 0.5);
        match.Join("4 Player");
        match.Advance(seconds: 0.5);
        Assert.That(match.server.Run(static () => NetworkTransportManager.instance.serverConnections.Count), Is.EqualTo(2));
        Assert.That(
            match.clients.ConvertAll(static client => client.Run(static () => RoverGame.instance.disconnections)),
            Is.EqualTo(new string[][] { [], [], ["No Place Left"], ["Connection Failed"] })
        );
    }

    /// <summary>Its farewell was lost, so the server still has the old connection.</summary>
    [Test]
    public void AFullServerTakesBackAPlayerWhoseConnectionWasLost()
    {
        Peer.Take("server")
            .Run(static () => SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string> { ["maxPlayers"] = "2" }));
        using var match = new NetworkMatch(clients: 2);
        match.server.Run(static () => SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>()));
        match.Advance(seconds: 0.5);
        // Everything is lost from here on, including the farewell and the first attempts to
        // connect again. When packets pass again after 1.2 seconds, the server still counts two
        // players, so it has to recognise the second one by the user ID and replace the old
        // connection instead of refusing the new one.
        match.relay.loss = 1;
        match.JoinAgain(match.clients[1], "2 Player");
        match.Advance(seconds: 1.2);
        match.relay.loss = 0;
        match.Advance(seconds: 2);
        Assert.That(match.clients[1].Run(static () => RoverGame.instance.disconnections), Is.Empty);
        Assert.That(match.server.Run(static () => NetworkTransportManager.instance.serverConnections.Count), Is.EqualTo(2));
    }

    [Test]
    public void ARunningServerStaysAServerWhenTheConfigurationChanges()
    {
        using var match = new NetworkMatch();
        match.server.Run(static () =>
        {
            // Whether this is a server must follow from what was initialized, not from the
            // configuration, which can be replaced at any time.
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalClientConfiguration();
            Assert.That(NetworkTransportManager.isServer);
        });
    }

    [Test]
    public void AServerWhosePortIsTakenExits()
    {
        using var match = new NetworkMatch();
        var second = Peer.Take("second server");
        // The match's server holds this port for as long as the match lives. The second server has
        // to notice this when it initializes, and must have asked to exit with code 1 by the end
        // of one frame.
        second.Run(
            match.serverPort,
            static port =>
            {
                NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port);
                NetworkTransportManager.instance.Initialize(maxConnections: 1, SkirmoraServerVars.vars);
                Frame.Run(0.02);
                Assert.That(Device.exitCode, Is.EqualTo(1));
            }
        );
    }

    /// <summary>Windows asks its user before other machines may reach a program.</summary>
    [TestCase("training", "", true)]
    [TestCase("server", "", false)]
    [TestCase("client", "127.0.0.1", true)]
    [TestCase("client", "192.0.2.1", false)]
    public void TheGameListensToOtherMachinesOnlyWhereTheyTakePart(string role, string address, bool onlyThisMachine)
    {
        int port = Peer.Take("player")
            .Run(
                (role, address),
                static start =>
                {
                    // Port 0 lets the system choose a free port, which is why the port is read
                    // back from localPort. The client's port 1 is that of the server it would
                    // join, not its own.
                    NetworkTransportManager.configuration = start.role switch
                    {
                        "training" => NetworkTransportManagerConfiguration.GetTrainingConfiguration(),
                        "server" => NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0),
                        _ => NetworkTransportManagerConfiguration.GetClientConfiguration(port: 1, start.address, "", "A1 Player"),
                    };
                    NetworkTransportManager.instance.Initialize(maxConnections: 1, SkirmoraServerVars.vars);
                    return NetworkTransportManager.instance.localPort;
                }
            );
        var listeners = IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Where(listener => listener.Port == port);
        // A socket open to other machines is bound to an address that is not loopback. The check
        // for emptiness is needed because a condition on all listeners also holds when there are
        // none.
        Assert.That(
            listeners.Select(static listener => IPAddress.IsLoopback(listener.Address)),
            Is.Not.Empty.And.All.EqualTo(onlyThisMachine)
        );
    }

    [Test]
    public void APlayerAdmittedAfterTheMatchIsRemovedFromTheBackend()
    {
        using var match = new NetworkMatch();
        match.server.Run(static () =>
        {
            // With a list here, the backend keeps its answers in it instead of giving them, so the
            // test decides when the player is admitted.
            RoverGame.instance.backend.heldBack = [];
        });
        match.Join("A1 Player");
        match.Advance(frames: 10);
        match.server.Run(static () =>
        {
            // Single also checks that exactly one answer is waiting. It is given only after
            // another scene has replaced the match, so the player can no longer take part and has
            // to be signed off at the backend.
            var late = RoverGame.instance.backend.heldBack!.Single();
            Scenes.Load("Level");
            Frame.Run(0.02);
            late();
            Frame.Run(0.02);
            Assert.That(RoverGame.instance.backend.removed, Is.EqualTo(new[] { "A1" }));
        });
    }

    [Test]
    public void AServerAcknowledgesRequestsInEverySecondFrame()
    {
        using var match = new NetworkMatch(clients: 1);
        match.Advance(seconds: 1);
        var oldest = new HashSet<int>();
        for (var frame = 0; frame < 100; frame++)
        {
            // One request per frame, each with another colour, keeps the client's send window
            // moving.
            match.clients[0].Run(frame, static color => Rover.all.Find(static rover => rover.localOwner)!.SetColor(color));
            match.Advance(frames: 1);
            var (first, open) = match
                .clients[0]
                .Run(static () =>
                {
                    var window = SendWindow.Find(NetworkTransportManager.instance.clientConnection!.peer)!;
                    return (window.oldest, window.end - window.oldest);
                });
            // The oldest open request changes only when an acknowledgement arrives. With one in
            // every second frame, 100 frames show about 50 different values; one more or less
            // depends on where the count begins.
            oldest.Add(first);
            Assert.That(open, Is.LessThan(5), "requests that are not acknowledged");
        }
        Assert.That(oldest, Has.Count.InRange(49, 51));
    }

    /// <summary>
    /// As in a real game, the library runs on its own threads and the real clock. It asks for three seconds, and an arena may take longer to load.
    /// </summary>
    /// <param name="loading">Seconds until the client has loaded, and then until the server has, too. For each this is one long frame.</param>
    [TestCase(0), TestCase(3.7)]
    public void AClientJoinsOnTheLibrarysOwnThreads(double loading)
    {
        Peer server = Peer.Take("server"),
            client = Peer.Take("client 1");
        foreach (var peer in new[] { server, client })
            peer.Run(static () =>
            {
                // Without a simulation the library uses its own threads and the real clock. This
                // has to happen on both peers before they initialize.
                NetworkSimulation.current = null;
            });
        var port = server.Run(static () =>
        {
            BackendServerAPI.answerer = new TestBackend();
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
            NetworkTransportManager.instance.Initialize(12, SkirmoraServerVars.vars);
            return NetworkTransportManager.instance.localPort;
        });
        client.Run(
            port,
            static port =>
            {
                NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetClientConfiguration(
                    port,
                    "127.0.0.1",
                    "",
                    "A1 Player"
                );
                // The server's rules have a delay of 30, so a client that starts with 0 shows by
                // its change to 30 that the rules have arrived.
                SkirmoraServerVars.vars.respawnDelay = 0;
                NetworkTransportManager.instance.Initialize(12, SkirmoraServerVars.vars);
            }
        );
        // At first neither peer runs a frame, then only the client does while the server is still
        // loading. With 3.7 the server is silent for about 7.4 seconds, well beyond the library's
        // three. With 0 both waits are skipped.
        Task.Delay(TimeSpan.FromSeconds(loading)).Wait();
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < loading; Task.Delay(20).Wait())
            client.RunFrame(0.02);
        // Real threads give no fixed number of frames, so both peers run until the rules arrive.
        // The minute only bounds a failing test.
        var arrived = SpinWait.SpinUntil(
            () =>
            {
                Peer.Step(seconds: 0.02, frames: 50, server, client);
                return client.Run(static () => SkirmoraServerVars.vars.respawnDelay == 30);
            },
            TimeSpan.FromMinutes(1)
        );
        Assert.That(arrived, "the client knows the rules of the match");
        Assert.That(server.Run(static () => NetworkTransportManager.instance.serverConnections[0].displayName), Is.EqualTo("Player"));
    }
}
