/*
 * Sends malformed, forged or excessive traffic to a server and checks that it drops the sender and
 * goes on serving the honest player. Begin starts a match with that player, and the teardown lets
 * them paint their rover, so each test also fails if they were affected. Strangers are either a
 * RawPeer, which Connect links and Admit also gives a ticket, or BarePeers, which ask for a
 * connection and show cookies step by step. The private Advance runs a RawPeer and the match in
 * turn, whereas _match.Advance runs only the match.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tests.OfNetwork;

/// <summary>Malformed and forged messages must not affect other players.</summary>
public class HostileClientTests
{
    private const int updateOwnedObject = 1;
    /// <summary>
    /// The kind of a message is written without a sign in this many bits, which leaves room for 0
    /// to 7.
    /// </summary>
    private const int requestIdBits = 3;

    private NetworkMatch _match = null!;

    [SetUp]
    public void Begin()
    {
        _match = new NetworkMatch(clients: 1);
        // The honest player must be admitted before any stranger comes: tests rely on their rover
        // being the first and on their connection having index 0.
        _match.Advance(seconds: 0.5);
    }

    [TearDown]
    public void CheckThatOtherPlayersAreUnaffected()
    {
        // The rover is painted on the client that owns it, and the result is read after half a
        // second, so the player must still be connected and in control.
        _match.clients[0].Run(static () => Rover.all.Find(static rover => rover.localOwner)!.SetColor(77));
        _match.Advance(seconds: 0.5);
        Assert.That(_match.clients[0].Run(static () => Rover.all.Find(static rover => rover.localOwner)!.color), Is.EqualTo(77));
        Assert.That(_match.clients[0].Run(static () => RoverGame.instance.disconnections), Is.Empty);
        _match.Dispose();
    }

    private static IEnumerable<TestCaseData> GetForbiddenMessages()
    {
        yield return new TestCaseData(new byte[] { updateOwnedObject }).SetArgDisplayNames("truncated");
        // A single message may carry 79 requests, as a test below shows, but not 100.
        yield return new TestCaseData(WriteRequest(ownRover: true, paints: 100)).SetArgDisplayNames("too many requests at once");
        // Each paint is followed by a flag that says whether another comes. The cut removes the
        // end, so the last flag that is left still announces more.
        yield return new TestCaseData(WriteRequest(ownRover: true, paints: 60)[..100]).SetArgDisplayNames(
            "more requests announced than sent"
        );
        yield return new TestCaseData(new byte[5000]).SetArgDisplayNames("oversized");
    }

    [TestCaseSource(nameof(GetForbiddenMessages))]
    public void MalformedMessagesDisconnectTheirSender(byte[] message)
    {
        using var stranger = Admit("BAD Stranger");
        stranger.Send(message);
        // This request is valid by itself. It shows that the server stops listening after the bad
        // message instead of merely skipping it.
        stranger.Send(WriteRequest(ownRover: true, paints: 1));
        Advance(stranger, frames: 10);
        Assert.That(stranger.isConnected, Is.False);
        Assert.That(_match.server.Run(static () => Rover.requestAges), Is.Empty, "nothing that follows is heard");
        // Only the honest player's connection is left, and the backend has been told that the
        // other one is gone.
        Assert.That(_match.server.Run(static () => NetworkTransportManager.instance.serverConnections.Count), Is.EqualTo(1));
        Assert.That(_match.server.Run(static () => RoverGame.instance.backend.removed), Is.EqualTo(new[] { "BAD" }));
    }

    [Test]
    public void ClientsCannotControlObjectsOfOthers()
    {
        using var stranger = Admit("BAD Stranger");
        stranger.Send(WriteRequest(ownRover: false, paints: 1));
        Advance(stranger, frames: 10);
        // Rovers start with color 0, so any other value means that the request was obeyed.
        Assert.That(_match.server.Run(static () => Rover.all.ConvertAll(static rover => rover.color)), Is.All.Zero);
    }

    [Test]
    public void TheServerClampsTheClaimedAgeOfARequest()
    {
        using var stranger = Admit("BAD Stranger");
        // The first stamp claims a great age, which is cut to 1 second. The second claims to come
        // from the future and counts as 0. The third claims the great age again, but may not be
        // older than the one before it, so it is 0 too.
        foreach (var stamp in new[] { 0, int.MaxValue / 2, 0 })
            stranger.Send(WriteRequest(ownRover: true, paints: 1, stamp));
        Advance(stranger, frames: 4);
        Assert.That(
            _match.server.Run(static () => Rover.requestAges),
            Is.EqualTo(new[] { 1f, 0, 0 }),
            "a second at most, and never before the last one"
        );
    }

    [Test]
    public void RepeatedTicketsAdmitOnePlayer()
    {
        using var stranger = Connect();
        // The repeated tickets arrive while the first is still being handled or just after, and
        // only one of them may reach the backend.
        for (var i = 0; i < 5; i++)
            stranger.Send(Encoding.ASCII.GetBytes("BAD Stranger"));
        Advance(stranger, frames: 10);
        Assert.That(_match.server.Run(static () => RoverGame.instance.backend.asked), Has.Count.EqualTo(2), "with the honest player's");
        Assert.That(_match.server.Run(static () => NetworkTransportManager.instance.serverConnections.Count), Is.LessThanOrEqualTo(2));
    }

    /// <summary>
    /// Whoever sends nothing is dropped within 11 seconds. A text that is no ticket ends the
    /// connection within 0.2 seconds, which is 10 frames. The ticket of 1025 characters gets the
    /// longer time as well.
    /// </summary>
    [TestCase("", 11.0), TestCase("nonsense", 0.2), TestCase("XYZ Not Hexadecimal", 0.2), TestCase("BAD Far Too Long", 11.0, 1025)]
    public void ClientsWithoutAValidTicketAreDisconnected(string ticket, double seconds, int length = 0)
    {
        using var stranger = Connect();
        // PadRight with a length of 0 leaves the ticket as it is; only the long case is filled up
        // with spaces.
        if (ticket != "")
            stranger.Send(Encoding.ASCII.GetBytes(ticket.PadRight(length)));
        // A second has 50 frames here.
        Advance(stranger, (int)(seconds * 50));
        Assert.That(stranger.isConnected, Is.False);
    }

    [Test]
    public void APlayerWhoLeavesBeforeTheBackendAnswersIsRemovedFromIt()
    {
        _match.server.Run(static () =>
        {
            // With a list in place the test backend keeps its answers there until somebody calls
            // them.
            RoverGame.instance.backend.heldBack = [];
        });
        using (var stranger = Admit("BAD Stranger"))
            stranger.Dispose();
        // The server gets time to notice that the player has left while the answer is still held
        // back.
        _match.Advance(seconds: 6);
        // The late answer admits a player whose connection is gone, so the server has to tell the
        // backend at this point.
        _match.server.Run(static () => RoverGame.instance.backend.heldBack![0]());
        _match.Advance(frames: 2);
        Assert.That(_match.server.Run(static () => RoverGame.instance.backend.removed), Is.EqualTo(new[] { "BAD" }));
        Assert.That(_match.server.Run(static () => NetworkTransportManager.instance.serverConnections.Count), Is.EqualTo(1));
    }

    [Test]
    public void JoiningAgainReplacesTheOldConnection()
    {
        using var first = Admit("BAD Stranger");
        using var second = Admit("BAD Stranger");
        Advance(first, frames: 10);
        Assert.That((first.isConnected, second.isConnected), Is.EqualTo((false, true)));
        // Both connections use the same ticket. Reporting the old one as removed would remove the
        // player who has just come back.
        Assert.That(_match.server.Run(static () => RoverGame.instance.backend.removed), Is.Empty, "the player is still here");
    }

    /// <summary>After a stall, many requests of an honest client arrive at once.</summary>
    [TestCase(1, 79, true), TestCase(3, 79, false), TestCase(2000, 0, false)]
    public void AClientThatAsksForTooMuchAtOnceIsDisconnected(int messages, int requests, bool mayStay)
    {
        using var stranger = Admit("BAD Stranger");
        // One message with 79 requests is accepted, while three add up to 237 and are too much.
        // The 2000 messages of one byte ask for nothing, but their number alone is too high.
        for (int i = 0; i < messages; i++)
            stranger.Send(requests > 0 ? WriteRequest(ownRover: true, requests) : [0]);
        Advance(stranger, frames: 50);
        Assert.That(stranger.isConnected, Is.EqualTo(mayStay));
        // Two messages make 158 requests, so this bound means that the third was not carried out.
        Assert.That(_match.server.Run(static () => Rover.requestAges), Has.Count.LessThan(160));
    }

    [Test]
    public void AClientThatAcknowledgesNothingGetsLittleAndIsDisconnected()
    {
        // Admit cannot be used, since its peer acknowledges what it gets.
        using var stranger = new RawPeer(_match.serverPort, isDeaf: true);
        Advance(stranger, frames: 4);
        stranger.Send(Encoding.ASCII.GetBytes("BAD Stranger"));
        for (int frame = 0; frame < 9 * 50; frame++)
        {
            // A new color in each frame gives the server something new to send each time.
            _match.server.Run(frame, static color => Rover.all[0].SetColor(color));
            Advance(stranger, frames: 1);
        }
        Assert.That(stranger.isConnected);
        // Over the 450 frames this allows some 555 bytes in each.
        Assert.That(stranger.receivedBytes, Is.LessThan(250_000), "the server sends the same ever more seldom");
        // The connection survives the 9 seconds above, but not these two more.
        Advance(stranger, frames: 2 * 50);
        Assert.That(stranger.isConnected, Is.False);
    }

    [Test]
    public void AClientThatCannotTakeAllMessagesIsDisconnected()
    {
        using var stranger = Admit("BAD Stranger");
        _match.server.Run(static () =>
        {
            var message = new NetworkWorldId.NetworkWorldPingClientRequestMessage(readCallback: null);
            // All are sent within one call, before the stranger can acknowledge any of them. Index
            // 1 is the stranger, who came after the honest player.
            for (int i = 0; i < 2200; i++)
                message.Send(NetworkTransportManager.instance.serverConnections[1]);
        });
        Advance(stranger, frames: 4);
        Assert.That(stranger.isConnected, Is.False);
    }

    private static IEnumerable<TestCaseData> GetConnectionKeys()
    {
        // The number is the size in bytes of the server's answer to the key; a key that it does
        // not accept gets none.
        yield return new TestCaseData(BarePeers.WriteKey("rover"), 9).SetArgDisplayNames("right");
        yield return new TestCaseData(BarePeers.WriteKey("wrong"), 0).SetArgDisplayNames("wrong");
        yield return new TestCaseData(new byte[] { 3, 0, 0xFF, 0xFF }, 0).SetArgDisplayNames("no text");
    }

    /// <summary>The address of a request can be forged, and then the answer goes to somebody who has not asked.</summary>
    [TestCaseSource(nameof(GetConnectionKeys))]
    public void AStrangerWhoNeverAnswersIsSentAFewBytes(byte[] key, int bytes)
    {
        using var stranger = new BarePeers(_match.serverPort, key);
        stranger.Ask();
        _match.Advance(frames: 1);
        // ShowCookies is left out on purpose: without it nothing proves that the stranger receives
        // what is sent to this address, so the ticket must not reach the backend.
        stranger.SendTicket("BAD Stranger");
        _match.Advance(seconds: 2);
        // The range allows for the one byte: 9 or 10 with the right key, 0 or 1 otherwise.
        Assert.That(stranger.CountReceivedBytes(), Is.InRange(bytes, bytes + 1), "with an answer of one byte to the ticket");
        Assert.That(_match.server.Run(static () => RoverGame.instance.backend.asked), Has.Count.EqualTo(1), "the honest player's ticket");
    }

    [TestCase(1, false), TestCase(100, false), TestCase(1, true)]
    public void StrangersLeaveRoomForPlayersFromOtherAddresses(int addresses, bool oneAfterTheOther)
    {
        // 4000 strangers come in crowds of 100: all from one address, spread over 100 addresses,
        // or each crowd from an address of its own. The player who joins afterwards must still
        // find a place.
        for (int crowd = 0; crowd < 40; crowd++)
            ConnectStrangers(100, addresses, oneAfterTheOther ? crowd : 0).Dispose();
        _match.Join("BAD Player");
        _match.Advance(seconds: 0.5);
        Assert.That(_match.server.Run(static () => NetworkTransportManager.instance.serverConnections.Count), Is.EqualTo(2));
    }

    [Test]
    public void StrangersWhoGoOnSendingAfterTheirEndLoseTheirPlaces()
    {
        using var strangers = ConnectStrangers(250);
        // A ping in each second keeps the strangers sending, which must not be enough to hold
        // their places for these 22 seconds.
        for (int second = 0; second < 22; second++)
        {
            strangers.Ping();
            _match.Advance(seconds: 1);
        }
        // Comes from the same address as the crowd, so it is only answered if places of that
        // address are free again.
        using var newcomer = ConnectStrangers(1);
        Assert.That(newcomer.CountReceivedBytes(), Is.Positive);
    }

    /// <summary>A ticket needs nothing for which the server would have to wait, and keep what it has.</summary>
    [TestCase(new byte[] { 0x81, 0, 0, 2, 0, 0, 0, 0, 1, 0 }, Description = "a part of a message")]
    [TestCase(new byte[] { 13, 22, 0, 0x81, 0, 0, 2, 0, 0, 0, 0, 1, 0 }, Description = "a part in a packet of several packets")]
    [TestCase(new byte[] { 1, 1, 0, 0 }, Description = "a second message before the first")]
    public void StrangersMaySendNothingThatTheServerWouldKeep(byte[] header)
    {
        using var stranger = ConnectStrangers(1);
        // The stranger has shown its cookie and the ticket itself is acceptable, so only the
        // header can be the reason why the backend is not asked.
        stranger.Send([.. header, .. "BAD Stranger"u8]);
        _match.Advance(frames: 2);
        Assert.That(_match.server.Run(static () => RoverGame.instance.backend.asked), Has.Count.EqualTo(1), "the honest player's ticket");
    }

    /// <summary>One datagram with a forged address must not make two servers answer each other for ever.</summary>
    [TestCase("?ping", Description = "a ping"), TestCase("\u000f\u0001", Description = "the library's answer to an unknown peer")]
    public void ServersDoNotAnswerEachOtherForEver(string datagram)
    {
        using var stranger = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        stranger.Connect(IPAddress.Loopback, _match.serverPort);
        var answer = new byte[64];
        int length = Encoding.ASCII.GetBytes(datagram, answer);
        int answers = 0;
        // Each answer is sent back to the server, as a second server would do. One answer is
        // allowed if the exchange then stops; the limit of 3 ends the test if it does not.
        for (; answers < 3; answers++)
        {
            stranger.Send(answer.AsSpan(0, length));
            _match.Advance(frames: 2);
            if (stranger.Available == 0)
                break;
            // The next pass sends exactly these bytes instead of the first datagram.
            length = stranger.Receive(answer);
        }
        Assert.That(answers, Is.LessThanOrEqualTo(1));
    }

    /// <summary>To send there throws, and a flood of such datagrams would cost half a core.</summary>
    [Test]
    public void AForgedPortThatCannotExistGetsNoAnswer()
    {
        var nobody = new IPEndPoint(IPAddress.Loopback, 0);
        byte[] ping = "?ping"u8.ToArray();
        int length = ping.Length;
        // Called directly, because a socket cannot send from port 0. Setting the length to 0 is
        // how the method drops a datagram.
        new StrangerAnswers("rover").ProcessInboundPacket(ref nobody, ref ping, ref length); // an answer would fail without a network
        Assert.That(length, Is.Zero, "the library does not see it either");
    }

    [Test]
    public void AMillionRandomDatagramsDoNothing()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(IPAddress.Loopback, _match.serverPort);
        var random = new RandomGenerator(5);
        // Filled once and then cut at random places, which is much cheaper than drawing new bytes
        // for each of the datagrams.
        var noise = new byte[64 * 1024];
        for (var i = 0; i < noise.Length; i++)
            noise[i] = (byte)random.Range(0, 256);
        for (var sent = 0; sent < 1_000_000; sent++)
        {
            var length = random.Range(0, 200);
            socket.Send(noise.AsSpan(random.Range(0, noise.Length - length), length));
            // A frame after every 1000 datagrams makes 1000 frames in all, so the server handles
            // them in batches. The teardown then judges whether the honest player noticed
            // anything.
            if (sent % 1000 == 0)
                _match.Advance(frames: 1);
        }
    }

    [Test]
    public void CorruptedMessagesDoNotAffectOthers()
    {
        var random = new RandomGenerator(6);
        var message = WriteRequest(ownRover: true, paints: 40);
        // A damaged message may end the connection, so each round begins with a new stranger. The
        // tickets differ and start with a hexadecimal number, from 64 to 81.
        for (var player = 0; player < 30; player++)
        {
            using var stranger = Admit($"{player + 100:X} Stranger");
            for (var sent = 0; sent < 200 && stranger.isConnected; sent++)
            {
                // Slicing an array copies it, so the flipped bits below never reach the original
                // message. At least one byte is left.
                var damaged = message[..random.Range(1, message.Length)];
                for (var flips = random.Range(0, 20); flips > 0; flips--)
                    damaged[random.Range(0, damaged.Length)] ^= (byte)(1 << random.Range(0, 8));
                stranger.Send(damaged);
                if (sent % 10 == 0)
                    Advance(stranger, frames: 1);
            }
        }
    }

    [Test]
    public void AClientLeavesAServerThatSendsMalformedMessages()
    {
        using var server = new RawPeer();
        var client = _match.Join("BAD Player", server.port);
        Advance(server, frames: 10);
        // Shows that the connection stood before the bad message, which must therefore be what
        // ends it.
        Assert.That(server.isConnected);
        server.Send([1, 2, 3]);
        Advance(server, frames: 10);
        Assert.That(server.isConnected, Is.False);
        Assert.That(client.Run(static () => RoverGame.instance.disconnections), Is.EqualTo(new[] { "Server Not Understood" }));
    }

    private BarePeers ConnectStrangers(int count, int addresses = 1, int firstAddress = 0)
    {
        var peers = new BarePeers(_match.serverPort, BarePeers.WriteKey("rover"), count, addresses, firstAddress);
        // The order matters: the server answers the request with cookies, and only peers that send
        // them back are let in. The frame after each step lets the server handle it. The caller
        // must dispose the result.
        peers.Ask();
        _match.Advance(frames: 1);
        peers.ShowCookies();
        _match.Advance(frames: 1);
        return peers;
    }

    private RawPeer Connect()
    {
        var stranger = new RawPeer(_match.serverPort);
        Advance(stranger, frames: 4);
        // Fails here rather than in the test that relies on the connection. The caller must
        // dispose the peer.
        Assert.That(stranger.isConnected);
        return stranger;
    }

    /// <summary>
    /// Does not check whether the ticket was accepted, because some tests hold the answer back.
    /// </summary>
    private RawPeer Admit(string ticket)
    {
        var stranger = Connect();
        stranger.Send(Encoding.ASCII.GetBytes(ticket));
        Advance(stranger, frames: 4);
        return stranger;
    }

    private void Advance(RawPeer stranger, int frames)
    {
        // One frame each in turn, so that neither side appears to the other to have stalled.
        for (; frames > 0; frames--)
        {
            stranger.RunFrame();
            _match.Advance(frames: 1);
        }
    }

    /// <summary>Writes a request to paint a rover: the own one, or that of the honest player, which was created first.</summary>
    private static byte[] WriteRequest(bool ownRover, int paints, int stamp = 0)
    {
        var writer = new BitWriter(4096);
        writer.Write(updateOwnedObject, requestIdBits, writeSign: false);
        writer.Write(stamp);
        // Index 5 is the rover of the honest player and 6 that of the first stranger. This holds
        // only while they join in that order and nothing else takes an index before them.
        NetworkWorldId.SerializeIdIndex(writer, ownRover ? 6 : 5);
        writer.Write(true);
        for (var i = 1; i <= paints; i++)
        {
            writer.Write(i);
            // Tells the reader whether another paint follows: for three paints the flags are true,
            // true and false.
            writer.Write(i < paints);
        }
        // Only the bytes that were written are sent, not the whole buffer of 4096.
        return writer.buffer[..writer.byteCount];
    }
}
