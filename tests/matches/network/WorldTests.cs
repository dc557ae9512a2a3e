/*
 * Checks that what clients see of the world follows the server: which objects exist, who owns
 * them, and when and in which order changes appear. The tests change objects on the server or send
 * requests from a client, let simulated time pass at 50 frames per second and compare the state of
 * the peers. Each peer has its own Rover.all, so lists and objects must be read inside Run on the
 * peer that is meant. Changes cross the network only while the match advances.
 */
namespace Tests.OfNetwork;

public class WorldTests
{
    [Test]
    public void EightClientsReachTheServersStateDespiteLatencyAndPacketLoss()
    {
        using var match = new NetworkMatch(clients: 8, delay: 0.1, jitter: 0.02, loss: 0.05f);
        match.Advance(seconds: 3);
        match.server.Run(static () =>
        {
            Assert.That(RoverGame.instance.rovers, Has.Count.EqualTo(8));
            // Spreads 40 rovers over -40 to 39 on both axes, with different speeds. Number 12, for
            // example, starts at (84 % 80 - 40, 156 % 80 - 40) = (-36, 36).
            for (var number = 0; number < 40; number++)
                RoverGame.Make(new(number * 7 % 80 - 40, number * 13 % 80 - 40)).velocity = new(number % 5 - 2, number % 7 - 3);
            foreach (var (place, rover) in RoverGame.instance.rovers.Values.Index())
                rover.velocity = new(place % 3 * 2 - 2, place % 4 * 2 - 3);
        });
        for (var second = 0; second < 15; second++)
        {
            match.Advance(seconds: 1);
            foreach (var client in match.clients)
                client.Run(second, static color => Rover.all.Find(static rover => rover.localOwner)!.SetColor(color));
            match.server.Run(
                second,
                static second =>
                {
                    // Destroys five objects in the seconds 0, 3, 6, 9 and 12, counted from the end
                    // of the list: the last, then the fourth from the end, and so on to the
                    // thirteenth.
                    if (second % 3 == 0)
                        NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(Rover.all[^(second + 1)]);
                }
            );
        }
        match.server.Run(static () =>
        {
            // Clients lag behind, so positions can only be compared once everything stands still.
            // The three seconds after this leave time to send lost packets again.
            foreach (var rover in Rover.all)
                rover.Park();
        });
        match.Advance(seconds: 3);

        for (var client = 1; client <= 8; client++)
        {
            // A client should know exactly the rovers visible to its own connection, no more and
            // no fewer. The user IDs of the clients are their numbers from 1, in hexadecimal.
            var expected = match.server.Run(
                $"{client:X}",
                static userId =>
                {
                    var connection = NetworkTransportManager.instance.serverConnections.Find(connection => connection.userId == userId)!;
                    return Describe(Rover.all.Where(rover => rover.IsVisibleToConnection(connection)));
                }
            );
            Assert.That(match.clients[client - 1].Run(static () => Describe(Rover.all)), Is.EqualTo(expected));
            // Makes sure that objects did enter and leave the clients' sight, as the comparison
            // above would prove little in a world at rest.
            Assert.That(
                match.clients[client - 1].Run(static () => (Rover.appeared, Rover.vanished)),
                Is.GreaterThan((15, 5)),
                "much came and went"
            );
        }
    }

    [Test]
    public void RemoteChangesAreShownAfterThePlaybackDelay()
    {
        using var match = new NetworkMatch(clients: 2);
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            foreach (var rover in Rover.all)
                rover.SetColor(5);
        });
        // At 0.02 seconds per frame, the checks come after 0.06, 0.18 and 0.24 seconds. The
        // client's own rover changes at once, the other one only between the last two checks, when
        // the delay of 0.2 seconds has passed.
        match.Advance(frames: 3);
        Assert.That(ShowColors(), Is.EqualTo("own 5, other 0"));
        match.Advance(frames: 6);
        Assert.That(ShowColors(), Is.EqualTo("own 5, other 0"));
        match.Advance(frames: 3);
        Assert.That(ShowColors(), Is.EqualTo("own 5, other 5"), "after 0.2 s");

        string ShowColors() =>
            match
                .clients[0]
                .Run(static () =>
                    string.Join(
                        ", ",
                        Rover
                            .all.OrderBy(static rover => !rover.localOwner)
                            .Select(static rover => $"{(rover.localOwner ? "own" : "other")} {rover.color}")
                    )
                );
    }

    [Test]
    public void RemoteMovementIsSmoothDespiteReorderedPackets()
    {
        using var match = new NetworkMatch(clients: 2, delay: 0.05);
        match.relay.reorders = 0.2f;
        match.Advance(seconds: 1);
        match.server.Run(static () =>
        {
            // Both rovers get the same velocity, so the distance between them stays the same and
            // the watched one remains in sight.
            foreach (var rover in Rover.all)
                rover.velocity = new(12, 0);
        });
        // Lets the start of the movement pass the playback delay, so that only steady driving is
        // measured.
        match.Advance(seconds: 0.5);
        var steps = new List<float>();
        // Adding the last step moves place on to the position just read. At 12 units per second
        // each of the 150 frames should bring 0.24 units; a late packet that made the rover halt
        // or jump would show as a step outside 0.21 to 0.27.
        for (var place = GetPlace(); steps.Count < 150; place += steps[^1])
        {
            match.Advance(frames: 1);
            steps.Add(GetPlace() - place);
        }
        Assert.That(steps, Is.All.EqualTo(12f / 50).Within(0.03f));

        float GetPlace() => match.clients[0].Run(static () => Rover.all.Find(static rover => !rover.localOwner)!.position.X);
    }

    [Test]
    public void AnObjectThatTheOwnersClientSpawnedFirstBecomesTheServers()
    {
        using var match = new NetworkMatch(clients: 1, delay: 0.1);
        match.Advance(seconds: 1);
        match
            .clients[0]
            .Run(static () =>
            {
                NetworkWorldDynamicBehaviour.CreateNetworkObjectClient(Resources.Load<Rover>("NetworkWorldObjects/Rover"), new(3, 4, 0));
            });
        int index = match.server.Run(static () =>
        {
            var owner = NetworkTransportManager.instance.serverConnections[0];
            var template = Resources.Load<Rover>("NetworkWorldObjects/Rover");
            return NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(template, owner)!.GetValidationData().index;
        });
        // Gives the client's own object the index of the server's. No time has passed since the
        // server created it, so its message is still on the way and has to find the object already
        // there instead of making a second one.
        match.clients[0].Run(index, static index => Rover.all[^1].Validate(new(index)));
        match.Advance(seconds: 1);
        // Two are the player's first rover and the shared one; a third would be a duplicate. The
        // colour and the destruction below then show that both sides mean the same object, in both
        // directions.
        Assert.That(match.clients[0].Run(static () => (Rover.all.Count, Rover.all[^1].localOwner)), Is.EqualTo((2, true)));
        match.clients[0].Run(static () => Rover.all[^1].SetColor(3));
        match.Advance(seconds: 1);
        Assert.That(match.server.Run(static () => Rover.all[^1].color), Is.EqualTo(3));
        match.server.Run(static () => NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(Rover.all[^1]));
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => Rover.all.Count), Is.EqualTo(1));
    }

    [Test]
    public void AnExceptionInAMessageHandlerDoesNotDisconnectTheClient()
    {
        using var match = new NetworkMatch(clients: 1);
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            // The client's handler throws on -1. The 3 sent after it must still arrive, which
            // shows that the messages behind the failing one are not lost.
            foreach (var color in new[] { -1, 3 })
                Rover.all[0].SetColor(color);
        });
        match.Advance(seconds: 0.5);
        match
            .clients[0]
            .Run(static () =>
            {
                TestLog.ExpectError("No Such Colour");
                Assert.That((Rover.all[0].color, RoverGame.instance.disconnections.Count), Is.EqualTo((3, 0)));
            });
    }

    /// <summary>Its client then receives the messages of many frames in one.</summary>
    [Test]
    public void APlayerWhoseGameStallsSeesEventsInTheirOrder()
    {
        const int frames = 48;
        using var match = new NetworkMatch(clients: 2, delay: 0.05);
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(Resources.Load<Sign>("NetworkWorldObjects/Sign"), connection: null);
        });
        match.Advance(seconds: 0.5);
        var stalled = match.clients[1];
        // Advance runs only the clients in this list, so this one stands still while the server
        // goes on sending to it.
        match.clients.Remove(stalled);
        for (var frame = 0; frame < frames; frame++)
        {
            match.server.Run(
                frame,
                static frame =>
                {
                    // Every third letter goes by the other method, so the two ways of sending are
                    // mixed and their common order is tested. The letters run from 'A' to 'p', one
                    // for each of the 48 frames.
                    if (frame % 3 == 0)
                        Sign.all[0].AppendHastily((char)('A' + frame));
                    else
                        Sign.all[0].Append((char)('A' + frame));
                }
            );
            match.Advance(frames: 1);
        }
        match.clients.Add(stalled);
        // One frame of 0.96 seconds makes up for all that were missed. The client is at the end of
        // the list again, so its text is seen[1], compared with that of the player who saw the
        // letters frame by frame.
        stalled.RunFrame(frames / 50.0);
        match.Advance(seconds: 0.5);
        var seen = match.clients.ConvertAll(static client => client.Run(static () => Sign.all[0].text));
        Assert.That(seen[0], Has.Length.EqualTo(frames));
        Assert.That(seen[1], Is.EqualTo(seen[0]));
    }

    /// <summary>
    /// Sorts by index because peers may hold their rovers in a different order, and rounds
    /// positions so that small differences from the transfer do not count.
    /// </summary>
    private static string Describe(IEnumerable<Rover> rovers) =>
        string.Join(
            '\n',
            rovers
                .OrderBy(static rover => rover.id.index)
                .Select(static rover =>
                    $"{rover.id.index}: {rover.color} at {MathF.Round(rover.position.X)}, {MathF.Round(rover.position.Y)}"
                )
        );
}
