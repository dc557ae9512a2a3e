/*
 * Runs small matches and checks which networked objects each client sees, when they appear and
 * vanish, and what becomes of them when an owner leaves, the world is full or an object fails to
 * serialize. The usual pattern is to change objects on the server, advance the match so that the
 * change can travel, and compare what a client reports; some tests look at the server alone. The
 * steps of a test share state through static lists such as Sign.all, which they index by position,
 * so the order in which objects are made matters.
 */
namespace Tests.OfNetwork;

public class ObjectKindTests
{
    /// <summary>
    /// Three digits replace 000, so the text keeps its 25 characters and the start of a longer text
    /// still tells which sign it is.
    /// </summary>
    private const string firstText = "Sign 000 of all our signs";

    [Test]
    public void LevelObjectsShareTheirIdsAndReplicateOnlyInView()
    {
        using var match = new NetworkMatch(clients: 1);
        match.server.Run(static () =>
        {
            // Gives the gates 10 to 13, so a gate that shows 0 on the client has not received its
            // value.
            foreach (var gate in FindGates())
                gate.openings = gate.id.index + 10;
        });
        match.Advance(seconds: 0.5);
        var server = match.server;
        var client = match.clients[0];
        Assert.That(
            client.Run(static () => DescribeGates()),
            Is.EqualTo("near 0: 10 in view, Near 1: 11 in view, wide 2: 12 in view, far 3: 0")
        );
        Assert.That(
            server.Run(static () =>
            {
                var connection = NetworkTransportManager.instance.serverConnections[0];
                return FindGates().ConvertAll(gate => gate.IsVisibleToConnection(connection));
            }),
            Is.EqualTo(new[] { true, true, true, false })
        );

        // Gate 3 comes into view and brings its 13, while gates 0 and 1 leave it and keep the last
        // values that the client received.
        server.Run(static () => RoverGame.instance.rovers.Values.First().MoveTo(new(100, 0)));
        match.Advance(seconds: 0.5);
        Assert.That(client.Run(static () => DescribeGates()), Is.EqualTo("near 0: 10, Near 1: 11, wide 2: 12 in view, far 3: 13 in view"));
        server.Run(static () => RoverGame.instance.rovers.Values.First().MoveTo(new(0, 0)));
        match.Advance(seconds: 0.5);
        Assert.That(client.Run(static () => DescribeGates()), Does.StartWith("near 0: 10 in view"));
    }

    [Test]
    public void ObjectsCanBeVisibleToChosenPlayersOnly()
    {
        using var match = new NetworkMatch(clients: 3);
        match.Advance(seconds: 0.2);
        match.server.Run(static () =>
        {
            var connections = NetworkTransportManager.instance.serverConnections;
            // Player 1 owns this one and the provider lets player 2 in; the next has neither owner
            // nor provider, so no client lists it.
            var shared = Secret.CreateItem(connections.Find(static connection => connection.userId == "1"))!;
            shared.number = 5;
            shared.AddVisibilityProvider(new OnePlayer("2"));
            Secret.CreateItem(connection: null);
            NetworkWorldRecycleableBehaviour
                .CreateNetworkObjectServer(Resources.Load<Mark>("NetworkWorldObjects/Mark"), connection: null)!
                .AddVisibilityProvider(new OnePlayer("3"));
        });
        match.Advance(seconds: 0.5);
        Assert.That(
            match.clients.ConvertAll(static client => client.Run(static () => Describe())),
            Is.EqualTo(new[] { "secrets 5 mine, marks 0", "secrets 5, marks 0", "secrets, marks 1" })
        );

        match.server.Run(static () =>
        {
            // Both clients that saw it must drop it, not only its owner.
            Secret.DestroyItem(Secret.items![0]);
            NetworkWorldRecycleableBehaviour.DestroyNetworkObjectServer(Mark.all[0]);
        });
        match.Advance(seconds: 0.5);
        Assert.That(match.clients.ConvertAll(static client => client.Run(static () => Describe())), Is.All.EqualTo("secrets, marks 0"));
    }

    [Test]
    public void OwnObjectsAppearAtOnceAndOthersAfterThePlaybackDelay()
    {
        using var match = new NetworkMatch(clients: 2);
        match.Advance(seconds: 0.5);
        var client = match.clients[0];
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(2));
        match.server.Run(static () =>
        {
            // This one belongs to the server and the next to client 1, which must see its own
            // within 3 frames and the other only between frames 9 and 12.
            RoverGame.Make(new(1, 1));
            RoverGame.Make(
                new(2, 2),
                NetworkTransportManager.instance.serverConnections.Find(static connection => connection.userId == "1")
            );
        });
        match.Advance(frames: 3);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(3), "the own one");
        match.Advance(frames: 6);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(3));
        match.Advance(frames: 3);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(4), "after 0.2 s");

        match.server.Run(static () =>
        {
            // Removal keeps the same rhythm: one is gone after 3 frames, the other after 12.
            foreach (var rover in Rover.all[^2..])
                NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(rover);
        });
        match.Advance(frames: 3);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(3));
        match.Advance(frames: 9);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(2));
    }

    [Test]
    public void DestroyingAnObjectRemovesItsDependentsOnClients()
    {
        using var match = new NetworkMatch(clients: 1);
        match.Advance(seconds: 0.2);
        match.server.Run(static () =>
        {
            // The left side is evaluated first, so the first sign made holds the second as its
            // shadow.
            MakeSign()!.shadow = MakeSign();
        });
        match.Advance(seconds: 0.5);
        Assert.That(match.clients[0].Run(static () => Sign.all.Count), Is.EqualTo(2));
        match.server.Run(static () => NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(Sign.all[0]));
        match.Advance(seconds: 0.5);
        Assert.That(match.clients[0].Run(static () => RoverGame.instance.disconnections), Is.Empty);
        // Only one sign was destroyed by name, yet the client must lose both.
        Assert.That(match.clients[0].Run(static () => Sign.all.Count), Is.Zero);
    }

    private sealed class Ear : INetworkWorldDynamicObjectListener
    {
        public static string heard = "";

        public void OnActivate() => heard += "appears ";

        public void OnDeactivate() => heard += "disappears ";
    }

    [Test]
    public void AListenerFollowsItsObjectThroughThePool()
    {
        using var match = new NetworkMatch();
        match.server.Run(static () =>
        {
            Ear.heard = "";
            var sign = MakeSign()!;
            // Added when the sign has already appeared, so the first thing it hears is the end.
            // The later MakeSign must reuse this pooled object with its listener still attached,
            // or no second word would follow.
            sign.AddListener(new Ear());
            NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(sign);
        });
        match.Advance(frames: 3);
        match.server.Run(static () =>
        {
            MakeSign();
        });
        Assert.That(match.server.Run(static () => Ear.heard), Is.EqualTo("disappears appears "));
    }

    [Test]
    public void ObjectsOfADisconnectedPlayerPassToTheServer()
    {
        using var match = new NetworkMatch(clients: 1);
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            var connection = NetworkTransportManager.instance.serverConnections[0];
            RoverGame.Make(new(1, 1), connection);
            NetworkTransportManager.instance.Disconnect(connection, "Test");
        });
        match.Advance(frames: 3);
        // The rover must outlive its owner's connection, with no owner left and the server in
        // control.
        Assert.That(
            match.server.Run(static () => Rover.all.ConvertAll(static rover => (rover.localOwner, rover.id.owner == null))),
            Is.EqualTo(new[] { (true, true) })
        );
    }

    [Test]
    public void AFullWorldRefusesObjectsUntilAnIndexIsFree()
    {
        using var match = new NetworkMatch();
        match.server.Run(static () =>
        {
            // Runs until MakeSign gives null. The level's own objects hold the indices 0 to 4, so
            // 4094 - 5 = 4089 signs fit.
            while (MakeSign() != null) { }
            TestLog.ExpectError("No Index Left");
            Assert.That(Sign.all, Has.Count.EqualTo(4094 - 5), "with the level's own");
            foreach (var sign in Sign.all)
                NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(sign);
        });
        match.Advance(frames: 1);
        // The count is read before MakeSign adds a sign. Index 5 is the first after the level's
        // own, which shows that freed indices are given out again.
        Assert.That(match.server.Run(static () => (Sign.all.Count, MakeSign()?.id.index)), Is.EqualTo((0, 5)));
    }

    [Test]
    public void AnObjectThatFailsToSerializeDoesNotBlockOthers()
    {
        using var match = new NetworkMatch(clients: 1);
        match.Advance(seconds: 0.2);
        match.server.Run(static () =>
        {
            foreach (var text in new[] { "a", "b", "c" })
                MakeSign()!.text = text;
            // Still broken when the next frame runs, so its first attempt fails; once repaired, it
            // must arrive after all.
            Sign.all[1].broken = true;
        });
        match.Advance(frames: 1);
        match.server.Run(static () =>
        {
            TestLog.ExpectError("Broken Sign");
            Sign.all[1].broken = false;
        });
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            // Index pairs each character with its place: sign 0 gets 1, sign 1 a space and sign 2
            // gets 3. The space is the one that fails, so the client keeps b in the middle while
            // its neighbours change.
            foreach (var (place, letter) in "1 3".Index())
                Sign.all[place].Append(letter);
        });
        match.Advance(seconds: 0.5);
        match.server.Run(static () => TestLog.ExpectError("No Space"));
        // The order is left open, since b may arrive after c.
        Assert.That(
            match.clients[0].Run(static () => Sign.all.ConvertAll(static sign => sign.text)),
            Is.EquivalentTo(new[] { "a1", "b", "c3" })
        );
    }

    [Test]
    public void LargeUpdatesAreSplitIntoSeveralMessages()
    {
        using var match = new NetworkMatch(clients: 2);
        match.Advance(seconds: 0.2);
        match.server.Run(static () =>
        {
            for (var number = 0; number < 300; number++)
                MakeSign()!.text = firstText.Replace("000", number.ToString("D3"));
        });
        match.Advance(seconds: 1);
        match.server.Run(static () =>
        {
            // One sign grows to 215 characters while 200 others are destroyed in the same step.
            for (var i = 0; i < 190; i++)
                Sign.all[7].Append(GetLetter(i));
            foreach (var sign in Sign.all[100..])
                NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(sign);
        });
        match.Advance(seconds: 1);
        foreach (var client in match.clients)
        {
            Assert.That(client.Run(static () => RoverGame.instance.disconnections), Is.Empty);
            var texts = client.Run(static () => Sign.all.ConvertAll(static sign => sign.text!));
            // One hundred are left, each with its own number, so none was lost or doubled.
            Assert.That(texts.ConvertAll(static text => text[..firstText.Length]), Has.Count.EqualTo(100).And.Unique);
            Assert.That(texts[7], Is.EqualTo(firstText.Replace("000", "007") + string.Concat(Enumerable.Range(0, 190).Select(GetLetter))));
        }
    }

    /// <summary>
    /// Gives null when no index is free, which ends the loop that fills the world.
    /// </summary>
    private static Sign? MakeSign() =>
        NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(Resources.Load<Sign>("NetworkWorldObjects/Sign"), connection: null);

    /// <summary>
    /// After z comes a again (26 gives a), so a lost or swapped letter shows as a break in the
    /// sequence.
    /// </summary>
    private static char GetLetter(int number) => (char)('a' + number % 26);

    private static List<Gate> FindGates()
    {
        var gates = new List<Gate>();
        Scenes.FindAll(gates);
        // Sorted by index, so that the expected texts do not depend on the order in which the
        // scene is searched.
        return gates.OrderBy(static gate => gate.id.index).ToList();
    }

    private static string DescribeGates() =>
        string.Join(
            ", ",
            FindGates().Select(static gate => $"{gate.sceneObject.name} {gate.id.index}: {gate.openings}{(gate.inView ? " in view" : "")}")
        );

    /// <summary>
    /// Each secret brings its own leading space, so a client without any gives "secrets, marks 0".
    /// </summary>
    private static string Describe() =>
        $"secrets{string.Concat(Secret.items!.Select(static secret => $" {secret.number}{(secret.localOwner ? " mine" : "")}"))}, marks {Mark.all.Count}";
}
