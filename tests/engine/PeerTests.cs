/*
 * Runs a server and eight clients as peers inside one test and checks that a simulated network
 * gives the same run for the same seed. Talk builds the peers and a relay between them, steps them
 * together and gathers counts and logs for the tests to compare. A peer has statics of its own, so
 * a test reads them through Run, with a lambda that captures nothing.
 */
namespace Tests;

public class PeerTests
{
    [Test]
    public void ANetworkRunIsRepeatableFromItsSeed()
    {
        var calm = Talk(seed: 0);
        Assert.That(calm.received, Is.EqualTo(8 * 7 * 100), "every client hears each line of the seven others");

        var rough = Talk(seed: 5);
        // An equal count also shows that a line delivered twice is counted once.
        Assert.That(rough.received, Is.EqualTo(calm.received), "lost lines are sent again");
        Assert.That(rough.logs, Is.Not.EqualTo(calm.logs));
        Assert.That(Talk(seed: 5).logs, Is.EqualTo(rough.logs), "the same seed gives the same run, frame by frame");
        Assert.That(Talk(seed: 6).logs, Is.Not.EqualTo(rough.logs));
        Assert.That(Chat.received, Is.Zero, "the test's own statics are untouched");
    }

    [Test]
    public void AnErrorLoggedByAPeerIsReported()
    {
        var peer = Peer.Take("a");
        peer.Run(static () => Log.Error("Lost"));
        Assert.That(Peer.EndTest(), Does.StartWith("[a] Logged error: Lost"));
        // The first EndTest has handed over the error and cleared it, so nothing is left for the
        // second.
        Assert.That(Peer.EndTest(), Is.Empty);
    }

    [Test]
    public void EveryPeerHasItsOwnDeviceId()
    {
        var ids = new[] { "a", "b" }.Select(name => Peer.Take(name).Run(static () => Device.GetId(""))).ToList();
        Assert.That(ids, Is.Unique);
        Assert.That(Peer.Take("a", fresh: true).Run(static () => StoredSettings.folder), Is.Null, "and writes no files");
    }

    [Test]
    public void ALambdaThatCapturesIsRefused()
    {
        var number = 3;
        // The inner lambda captures number. The outer one only delays the call until the
        // constraint can catch its exception.
        Assert.That(() => Peer.Take("a").Run(() => number), Throws.ArgumentException);
    }

    /// <summary>All clients send a message a frame, for a hundred frames. Returns the number received, and the logs of all peers.</summary>
    private static (int received, string logs) Talk(ulong seed)
    {
        var server = Peer.Take("server");
        Peer[] clients = [.. Enumerable.Range(1, 8).Select(number => Peer.Take("client " + number))];
        // The server hosts first, since the relay needs its port and the clients join through the
        // relay.
        var port = server.Run(static () => Chat.Host());
        using var relay =
            seed == 0
                ? new Relay(port)
                : new Relay(port, seed)
                {
                    delay = 0.05,
                    jitter = 0.02,
                    loss = 0.05f,
                    duplicates = 0.02f,
                    reorders = 0.02f,
                };
        // The port goes in as an argument, because a lambda that captured it would be refused.
        foreach (var client in clients)
            client.Run(relay.port, static port => Chat.Join(port));
        // Sending takes 100 of the 5 * 60 = 300 frames; the others leave time for lost lines to be
        // sent again.
        Peer.Step(seconds: 5, frames: 60, [server, .. clients]);
        return (
            clients.Sum(client => client.Run(static () => Chat.received)),
            string.Join(' ', clients.Prepend(server).Select(peer => peer.Run(static () => Chat.log)))
        );
    }
}
