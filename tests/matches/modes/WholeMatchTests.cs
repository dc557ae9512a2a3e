/*
 * Lets a server and a growing number of clients play through tournaments and checks that each
 * client describes the match as the server does. The test advances one second at a time: Play acts
 * on the server with a random number, and after every ten rounds HoldStill stops the control
 * points from dropping cogs so that AssertAgreement can compare texts, pickups and clocks. At the
 * end AssertCogs checks the sums of the ledger. The delegates are static, so they get their values
 * as an argument or from static members.
 */
using System.Numerics;
using BackendPlatform.Server;
using Game;
using Game.LeaderboardComponents;
using Tests.OfNetwork;
using static Tests.OfPlayers.PlayerMatch;
using Tournament = Game.TournamentComponents.Tournament;

namespace Tests.OfModes;

/// <summary>A match on a dedicated server in the shipped arena, over connections with 150 ms round trip and 2 % packet loss.</summary>
public class WholeMatchTests
{
    /// <summary>
    /// Comparisons stay 6 units inside that distance, so that what lies on its border cannot count
    /// as a disagreement.
    /// </summary>
    private const float near = 18; // clients know what lies at least 24 units around
    private const float pickupError = 0.01f;
    private const float dropInterval = 2;

    /// <summary>
    /// Set and read only in delegates that the server runs.
    /// </summary>
    private static CogLedger _ledger = null!;

    /// <summary>Players gather, beat each other and use up control points. Now and then somebody joins.</summary>
    [TestCase(4, 1)]
    [TestCase(8, 3, Explicit = true, Reason = "Takes minutes")]
    public void EveryClientAgreesWithTheServer(int players, int tournaments)
    {
        using var match = new NetworkMatch(delay: 0.075, jitter: 0.01, loss: 0.02f, shippedScene: "Map_02");
        match.server.Run(static () =>
        {
            BackendServerAPI.answerer = new AcceptAllBackend();
            HurryTournaments();
            _ledger = new SceneObject("Ledger").AddComponent<CogLedger>();
        });
        var random = new RandomGenerator(1);
        var kinds = new HashSet<string>();
        int ended = 0;
        bool ran = false;
        // Goes on until enough tournaments have ended and enough kinds were seen. One tournament
        // asks for one kind, three ask for Math.Min(3, 2), which is two.
        for (int second = 0; ended < tournaments || kinds.Count < Math.Min(tournaments, 2); second++)
        {
            Assert.That(second, Is.LessThan(600 * tournaments), "the tournaments never end");
            // The joins are four seconds apart, so later clients must build their picture from a
            // match that is already under way.
            if (second % 4 == 0 && match.clients.Count < players)
                match.Join($"Player {match.clients.Count + 1}");
            match.server.Run(random.Range(0, 1 << 20), static dice => Play(dice));
            match.Advance(seconds: 1);
            bool runs = match.server.Run(static () => Tournament.isActiveTournament);
            if (runs)
                kinds.Add(match.server.Run(static () => Tournament.activeTournament!.GetType().Name));
            // A tournament has ended when the last round saw one and this round sees none.
            ended += ran && !runs ? 1 : 0;
            ran = runs;
            // Only the rounds 9, 19, 29 and so on go on to the comparison.
            if (second % 10 != 9)
                continue;
            match.server.Run(static () => HoldStill(true));
            match.Advance(seconds: 2); // until the last cogs lie still
            AssertAgreement(match);
            match.server.Run(static () => HoldStill(false));
        }
        AssertCogs(match);
    }

    /// <summary>Tanks gain what they collect, unless they are destroyed while it flies to them.</summary>
    private static void AssertCogs(NetworkMatch match)
    {
        var (collected, gained, atRisk) = match.server.Run(static () => (_ledger.collected, _ledger.gained, _ledger.atRisk));
        // With 50 collected and 8 at risk, 42 to 50 pass. The lower bound never falls below 1, so
        // a match in which nobody gains anything fails.
        Assert.That(gained, Is.InRange(Math.Max(collected - atRisk, 1), collected));
    }

    /// <summary>Tanks may stand in a live control point, which then spills no cogs.</summary>
    private static void HoldStill(bool still)
    {
        // An infinite interval stops the drops. Letting go sets 2 seconds, not the value that the
        // scene had before the first call.
        foreach (var point in FindPoints())
            point.resourceDropInterval = still ? float.PositiveInfinity : dropInterval;
    }

    private static void HurryTournaments()
    {
        var managers = new List<TournamentManager>();
        Scenes.FindAll(managers);
        foreach (var manager in managers)
            manager.tournamentDownTime = 6;
    }

    /// <summary>On the server: everybody is at the live control point, and somebody loses a tank.</summary>
    private static void Play(int dice)
    {
        var players = GetPlayers().ToList();
        if (players.Count == 0)
            return;
        var point = GetLivePoint();
        // Whoever has no tank gets one before anybody is hit. The index spreads the tanks by -2 to
        // 2 across and -1 to 1 up: index 4 stands 2 to the right at the height of the point.
        foreach (var player in players)
            if (player.tank.isNullReference)
                player.SpawnTank(point.X + player.id.index % 5 - 2, point.Y + player.id.index % 3 - 1, force: true);
        if (dice % 7 == 0)
            FindPoints()[0].Capture();
        // One number decides everything. With 4 players, 700 is divisible by 7, so the point is
        // captured; 700 / 7 % 4 = 0 picks the victim and 700 / 97 % 4 = 3 the other player. Both
        // can be the same one, as with 1000.
        players[dice / 7 % players.Count].tank.Damage(new(players[dice / 97 % players.Count]), 1000);
    }

    private static List<ControlPoint> FindPoints()
    {
        var points = new List<ControlPoint>();
        Scenes.FindAll(points);
        return points;
    }

    private static Vector2 GetLivePoint() => FindPoints()[0].transform.position.AsVector2();

    private static void AssertAgreement(NetworkMatch match)
    {
        for (int i = 0; i < match.clients.Count; i++)
        {
            var client = match.clients[i];
            // The starting values differ, so that the loop makes at least one attempt.
            var (expected, shown, cogs) = ("", "-", "-");
            // Clocks still change the match now and then, and the server is ahead of its clients by the way of a message and the playback delay.
            for (int tries = 0; tries < 6 && (shown != expected || cogs != ""); tries++)
            {
                // Five waits at most give a client 1.75 seconds to catch up; the last attempt is
                // the one that is judged.
                if (tries > 0)
                    match.Advance(seconds: 0.35);
                // Relies on clients having joined in the order of their player numbers.
                expected = match.server.Run(i + 1, static number => Describe(GetPlayer(number)));
                shown = client.Run(static () => Describe(localPlayer));
                cogs = ComparePickups(match.server.Run(static () => FindPickups()), client);
            }
            Assert.That((shown, cogs), Is.EqualTo((expected, "")), client.name);
            // The managers of the client need the same down time as those of the server before the
            // clocks are compared.
            client.Run(static () => HurryTournaments());
            float clock = match.server.Run(static () => clocks);
            Assert.That(client.Run(static () => clocks), Is.EqualTo(clock).Within(0.1), client.name);
        }
    }

    /// <summary>
    /// Both peers run this on their own objects, so equal texts mean equal views. A zone and
    /// leaderboard 0 must exist, while a missing tank or tournament only leaves a gap in the text.
    /// </summary>
    private static string Describe(TankPlayer player)
    {
        var zones = new List<Redzone>();
        Scenes.FindAll(zones);
        var standings = Leaderboard.GetLeaderboard(0)!;
        var tournament = Tournament.activeTournament;
        // State 0 becomes o, 1 becomes f and 2 becomes x.
        return string.Concat(zones[0].sectors.Select(static sector => "ofx"[(int)sector.state]))
            + $"\n{markers}, {string.Join(' ', FindPoints().Where(IsNear).Select(static point => point.resources))}"
            + $"\n{PlayerCount.players} players, {PlayerCount.teams} teams"
            + $"\n{Describe(standings.topParticipants)}, {Describe([standings.GetParticipantForPlayer(player)])}, {PlayerTank.GetTankForReference(player.tank.tankId).OrNull()?.resources} cogs"
            + $"\n{tournament?.finished} {Describe(tournament?.topParticipants ?? [])}, {Describe([tournament?.GetParticipantForPlayer(player)])}";

        bool IsNear(ControlPoint point) => Vector2.Distance(point.transform.position.AsVector2(), player.position) < near;
    }

    private static string markers =>
        string.Join(
            ' ',
            Enumerable
                .Range(0, ObjectiveIndicator<ControlPointObjectiveIndicator>.indicators)
                .Select(static i => ObjectiveIndicator<ControlPointObjectiveIndicator>.GetIndicator(i)!.displayName)
        );

    private static string Describe(IEnumerable<IRankedParticipant?> participants) =>
        string.Join(' ', participants.Where(static one => one != null).Select(static one => $"{one!.rank} {one.name} {one.score}"));

    private static float clocks =>
        Tournament.timeUntilTournamentStarts + Tournament.timeUntilTournamentEnds + Tournament.timeUntilTournamentResultsFinished;

    private static Vector2[] FindPickups()
    {
        var cogs = new List<ResourceDropItem>();
        Scenes.FindAll(cogs);
        return [.. cogs.Select(static cog => cog.transform.position.AsVector2())];
    }

    /// <summary>The cogs near the client's player that only one of the two knows.</summary>
    private static string ComparePickups(Vector2[] all, Peer client)
    {
        // The client's position is the centre for both directions, so both lists are cut to the
        // same circle.
        var eye = client.Run(static () => localPlayer.position);
        var seen = client.Run(static () => FindPickups());
        return string.Join(
            ' ',
            Miss(all, seen).Select(static place => $"unseen {place}").Concat(Miss(seen, all).Select(static place => $"ghost {place}"))
        );

        // Called twice with the lists swapped: what only the server has is unseen, what only the
        // client has is a ghost. A cog at a distance of 17 is compared, one at 18 is not.
        IEnumerable<Vector2> Miss(Vector2[] these, Vector2[] others) =>
            these.Where(place => Vector2.Distance(place, eye) < near && !others.Any(other => Vector2.Distance(place, other) < pickupError));
    }
}
