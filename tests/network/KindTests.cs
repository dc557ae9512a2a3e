/*
 * Checks which networked objects each client gets to know, when they appear and vanish, and
 * whether large amounts arrive whole. Each test sets up a NetworkMatch, changes objects inside
 * server.Run, advances time so that messages arrive, and compares what the clients then hold.
 * Gates belong to the level and exist on both sides, so only their state and inView change, while
 * the server creates and destroys rovers, secrets, marks and signs. The Describe helpers turn a
 * peer's objects into one string, so that a single comparison covers them.
 */
using System.Numerics;
using Utilities.Networking;

namespace Tests.OfNetwork;

public class KindTests
{
    [Test]
    public void PartsOfTheLevelHaveTheSameNumberEverywhereAndWakeInView()
    {
        using var match = new NetworkMatch(clients: 1);
        // Each gate gets a value of its own, 10 to 13 for index 0 to 3, so a mixed-up number would
        // show.
        match.server.Run(static () => { foreach (var gate in FindGates()) gate.openings = gate.id.index + 10; });
        match.Advance(seconds: 0.5);
        var (server, client) = (match.server, match.clients[0]);
        // The gate far is out of view, so the client still has 0 for it and not the 13 set on the
        // server.
        Assert.That(client.Run(static () => DescribeGates()), Is.EqualTo("near: 0 opened 10 True, Near: 1 opened 11 True, wide: 2 opened 12 True, far: 3 opened 0 False"));
        Assert.That(server.Run(static () => FindGates().ConvertAll(static gate => gate.IsVisibleToConnection(NetworkTransportManager.instance.serverConnections[0]))),
            Is.EqualTo(new[] { true, true, true, false }));

        server.Run(static () => RoverGame.instance.rovers.Values.First().MoveTo(new(100, 0)));
        match.Advance(seconds: 0.5);
        // Moving the rover brings over the 13 of far. Gates that went out of view keep the values
        // last received, and wide is in view from both places.
        Assert.That(client.Run(static () => DescribeGates()), Is.EqualTo("near: 0 opened 10 False, Near: 1 opened 11 False, wide: 2 opened 12 True, far: 3 opened 13 True"));
        server.Run(static () => RoverGame.instance.rovers.Values.First().MoveTo(new(0, 0)));
        match.Advance(seconds: 0.5);
        Assert.That(client.Run(static () => DescribeGates()), Does.StartWith("near: 0 opened 10 True"));
    }

    [Test]
    public void ChosenPlayersSeeWhatOthersDoNot()
    {
        using var match = new NetworkMatch(clients: 3);
        match.Advance(seconds: 0.2);
        match.server.Run(static () =>
        {
            var connections = NetworkTransportManager.instance.serverConnections;
            // Client 1 owns this secret and the provider adds client 2. The secret made without a
            // connection or a provider reaches no client.
            var shared = Secret.CreateItem(connections.Find(static connection => connection.userId == "1"))!;
            shared.number = 5;
            shared.AddVisibilityProvider(new OnePlayer("2"));
            Secret.CreateItem(connection: null);
            NetworkWorldRecycleableBehaviour.CreateNetworkObjectServer(Resources.Load<Mark>("NetworkWorldObjects/Mark"), connection: null)!
                .AddVisibilityProvider(new OnePlayer("3"));
        });
        match.Advance(seconds: 0.5);
        Assert.That(match.clients.ConvertAll(static client => client.Run(static () => Describe())),
            Is.EqualTo(new[] { "secrets 5 mine, marks 0", "secrets 5, marks 0", "secrets, marks 1" }));

        match.server.Run(static () =>
        {
            // Item 0 is the shared secret, so clients 1 and 2 must both lose it.
            Secret.DestroyItem(Secret.items![0]);
            NetworkWorldRecycleableBehaviour.DestroyNetworkObjectServer(Mark.all[0]);
        });
        match.Advance(seconds: 0.5);
        Assert.That(match.clients.ConvertAll(static client => client.Run(static () => Describe())), Is.All.EqualTo("secrets, marks 0"));
    }

    [Test]
    public void OthersObjectsAppearAndVanishAfterThePlaybackDelayTheOwnAtOnce()
    {
        using var match = new NetworkMatch(clients: 2);
        match.Advance(seconds: 0.5);
        var client = match.clients[0];
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(2));
        match.server.Run(static () =>
        {
            RoverGame.Make(new(1, 1));
            RoverGame.Make(new(2, 2), NetworkTransportManager.instance.serverConnections.Find(static connection => connection.userId == "1"));
        });
        match.Advance(frames: 3);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(3), "the own one");
        // Nine frames in all, and the rover without an owner is still held back. After twelve it
        // is there.
        match.Advance(frames: 6);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(3));
        match.Advance(frames: 3);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(4), "after 0.2 s");

        // The last two are the rovers just made. The own one goes within three frames, the other
        // only after the delay.
        match.server.Run(static () => { foreach (var rover in Rover.all[^2..]) NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(rover); });
        match.Advance(frames: 3);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(3));
        match.Advance(frames: 9);
        Assert.That(client.Run(static () => Rover.all.Count), Is.EqualTo(2));
    }

    [Test]
    public void WhatDoesNotFitIntoOneMessageComesInSeveral()
    {
        using var match = new NetworkMatch(clients: 2);
        match.Advance(seconds: 0.2);
        match.server.Run(static () =>
        {
            for (var number = 0; number < 300; number++)
            {
                var sign = NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(Resources.Load<Sign>("NetworkWorldObjects/Sign"), connection: null)!;
                sign.text = $"Sign number {number} of all our signs";
            }
        });
        match.Advance(seconds: 1);
        match.server.Run(static () =>
        {
            // Every Append adds one letter, running from a to z over and over, so a lost or
            // swapped piece would change the text. The last one, at i = 189, is h.
            for (var i = 0; i < 190; i++) Sign.all[7].Append((char)('a' + i % 26));
            // Removes 200 of the 300 signs and leaves numbers 0 to 99.
            foreach (var sign in Sign.all[100..]) NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(sign);
        });
        match.Advance(seconds: 1);
        foreach (var client in match.clients)
        {
            Assert.That(client.Run(static () => RoverGame.instance.disconnections), Is.Empty);
            // Twenty characters hold the whole number, as in "Sign number 99 of al", so this
            // checks both which signs are left and their order.
            Assert.That(client.Run(static () => Sign.all.ConvertAll(static sign => sign.text![..20])), Is.EqualTo(Enumerable.Range(0, 100).Select(static number => $"Sign number {number} of all our signs"[..20])));
            // "Sign number 7 of all our signs" is 30 characters long, so the rest is what was
            // appended.
            Assert.That(client.Run(static () => Sign.all[7].text![30..]), Is.EqualTo(string.Concat(Enumerable.Range(0, 190).Select(static i => (char)('a' + i % 26)))));
        }
    }

    /// <summary>
    /// Sorted by index because the descriptions are compared as whole strings, and the search need
    /// not yield the same order on each side.
    /// </summary>
    private static List<Gate> FindGates()
    {
        var gates = new List<Gate>();
        Scenes.FindAll(gates);
        return gates.OrderBy(static gate => gate.id.index).ToList();
    }

    private static string DescribeGates() => string.Join(", ", FindGates().Select(static gate => $"{gate.sceneObject.name}: {gate.id.index} opened {gate.openings} {gate.inView}"));

    /// <summary>
    /// Gives "secrets 5 mine, marks 0" on the owner's client. With no secrets, the comma follows
    /// the first word directly.
    /// </summary>
    private static string Describe() =>
        $"secrets{string.Concat(Secret.items!.Select(static secret => $" {secret.number}{(secret.localOwner ? " mine" : "")}"))}, marks {Mark.all.Count}";
}
