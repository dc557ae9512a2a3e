/*
 * Runs a hosted match with an undisturbed witness and a victim that joins again and again through
 * a MutatingProxy, which spoils its messages until a connection breaks. Each visit goes back to
 * the menu, makes a new proxy, joins and calls Play; the visit number seeds the proxy and picks
 * the direction of the damage. At the end the server must still have the witness, memory must not
 * have grown much, and enough visits must have ended in a lost connection.
 */
using BackendPlatform.Server;
using Game;
using Tests.OfTanks;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfNetwork;

public class MutatedMessageTests
{
    private const int visits = 8;
    private const int framesUntilDamage = 100;
    private const int maxFrames = 1000;
    private const int maxGrowthMB = 30;

    /// <summary>
    /// Filled by NoteKinds on the victim over all visits, and therefore read there at the end.
    /// </summary>
    private static readonly HashSet<int> _kinds = [];

    /// <summary>
    /// A player drives in the first arena, and now and then a message to the server or to the player is damaged, until one of them gives
    /// up the connection. Neither may log an exception.
    /// </summary>
    [Test]
    public void DamagedMessagesEndOnlyTheirOwnConnection()
    {
        using var match = new NetworkMatch(hosted: true, shippedScene: Arenas.first);
        match.server.Run(static () =>
        {
            BackendServerAPI.answerer = new AcceptAllBackend();
        });
        string key = match.server.Run(static () =>
            Resources.Load<NetworkTransportManagerSettings>(nameof(NetworkTransportManagerSettings))!.connectId
        );
        var witness = match.Join("1 Witness");
        var victim = match.Join("2 Victim");
        match.Advance(seconds: 2);
        foreach (var peer in (Peer[])[match.server, witness])
            peer.Run(static () => Fight());
        long memory = 0;
        int drops = 0;
        for (int visit = 1; visit <= visits; visit++)
        {
            victim.Run(static () => Scenes.Load("Menu"));
            match.Advance(frames: 5);
            using var proxy = new MutatingProxy(match.serverPort, key, (ulong)visit);
            match.JoinAgain(victim, "2 Victim", proxy.port);
            Play(match, victim, proxy, visit);
            drops += proxy.isConnected ? 0 : 1;
            foreach (var peer in (Peer[])[match.server, victim])
                peer.Run(static () => TestLog.AllowReports());
            // Measured after visit 2 (8 / 3), so the growth covers the six later visits and not
            // what the first ones load once.
            if (visit == visits / 3)
                memory = GC.GetTotalMemory(forceFullCollection: true);
        }
        // At least 5 of 8, or the damage was too weak to prove anything.
        Assert.That(drops, Is.GreaterThan(visits / 2));
        Assert.That((GC.GetTotalMemory(forceFullCollection: true) - memory) >> 20, Is.LessThan(maxGrowthMB));
        Assert.That(match.server.Run(static () => GetPlayers().Any(static player => player.name == "1 Witness")));
        Assert.That(victim.Run(static () => _kinds), Has.Count.GreaterThanOrEqualTo(8), "all kinds of objects, but for some tournaments");
    }

    private static void Play(NetworkMatch match, Peer victim, MutatingProxy proxy, int visit)
    {
        // The first 100 frames pass undamaged, so that the join has time to finish; then it goes
        // on until the proxy loses a side or 1000 frames are over.
        for (int frame = 0; frame < framesUntilDamage || (frame < maxFrames && proxy.isConnected); frame++)
        {
            proxy.RunFrame();
            match.Advance(frames: 1);
            if (frame == framesUntilDamage)
            {
                // Even visits damage what the victim sends, odd ones what it receives.
                if (visit % 2 == 0)
                    proxy.damageToServer = 0.05f;
                else
                    proxy.damageToClient = 0.02f;
                victim.Run(static () => Fight());
            }
            if (frame % 50 != 0)
                continue;
            match.server.Run(static () => SpawnAndFeed());
            victim.Run(static () => NoteKinds());
        }
    }

    private static void Fight()
    {
        new SceneObject("Brawler").AddComponent<Brawler>().Begin(tank: 0);
        localPlayer.StartViewingTeamsList();
    }

    /// <summary>In the open part of the arena.</summary>
    private static void SpawnAndFeed()
    {
        int number = 0;
        foreach (var player in GetPlayers())
        {
            number++;
            // Players without a tank get one, placed 4 apart: x is -48 for the first and -44 for
            // the second.
            if (player.tank.isNull && player.tankSettings != null)
                player.SpawnTank(-52 + 4 * number, -43, force: true);
            player.tank.GiveResources(50);
        }
    }

    private static void NoteKinds()
    {
        for (int index = 0; index < NetworkWorld.maxDynamicObjects; index++)
            if (NetworkWorldId.GetIdWithIndex(index) is { } id)
                _kinds.Add(id.factory.index);
    }
}
