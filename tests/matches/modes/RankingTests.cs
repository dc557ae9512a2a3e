/*
 * Tests that leaderboards and tournaments rank players as expected, and that clients show the same
 * ranking as the server despite delay, jitter and lost packets. Open builds the match, Begin gives
 * each player a team and a tank, and kills are then made on the server. Standings and tournaments
 * are turned into short texts on each peer, which are compared after enough match time for the
 * news to arrive.
 */
using Game;
using Game.LeaderboardComponents;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;
using Tournament = Game.TournamentComponents.Tournament;

namespace Tests.OfModes;

public class RankingTests
{
    /// <summary>
    /// Open replaces {0} with one or more template names, so "Duel Derby" offers both. The results
    /// stay for 3 seconds, and tests that look at them must ask within that time.
    /// </summary>
    private const string arena = """
          Standings
            + KillsPlayerLeaderboard
          Tournaments
            + TournamentManager                 tournamentTemplates=[{0}]  tournamentStartDelay=3  tournamentDownTime=6  tournamentResultsTime=3

        """;
    /// <summary>
    /// A tournament ends at 3 points or after 20 seconds, whichever comes first.
    /// </summary>
    private const string templates = """
        template Duel
          + KDPlayerTournament                  maxDuration=20  maxScore=3
        template Derby
          + KDTeamTournament                    maxDuration=20  maxScore=3
        """;

    private static PlayerMatch Open(string tournament, int clients = 5, bool hosted = false) =>
        new(
            clients,
            delay: 0.075,
            jitter: 0.02,
            loss: 0.02f,
            hosted: hosted,
            arena: arena.Replace("{0}", tournament),
            more: ("NetworkWorldObjects/Tournaments.sheet", templates)
        );

    /// <summary>
    /// Each entry is the rank from 0, the last character of the name and the score. So "04:2" means
    /// that player 4 leads with 2, and an empty name shows as a question mark.
    /// </summary>
    private static string Describe(IEnumerable<IRankedParticipant?> participants) =>
        string.Join(
            ' ',
            participants.Where(static one => one != null).Select(static one => $"{one!.rank}{one.name.LastOrDefault('?')}:{one.score}")
        );

    private static string standings => Describe(Leaderboard.GetLeaderboard(0)!.topParticipants);

    /// <summary>
    /// Gives "next" between tournaments, and otherwise starts with "runs" or "results", so that a
    /// peer in another phase fails the comparison even with equal scores.
    /// </summary>
    private static string tournament =>
        Tournament.activeTournament is { } running ? (running.finished ? "results " : "runs ") + Describe(running.topParticipants) : "next";

    private static void AssertAll(PlayerMatch match, string expected, Func<string> ask)
    {
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(ask), Is.EqualTo(expected), peer.name);
    }

    /// <summary>Each player alone in a team, as teammates cannot hurt each other. They rank in the order in which they get a tank.</summary>
    private static void Begin(PlayerMatch match, int players)
    {
        for (int number = 1; number <= players; number++)
        {
            // The team comes before the tank, so that no tank ever stands among teammates.
            match.server.Run(number, static one => GetPlayer(one).CreateTeam());
            match.server.Run(number, static one => GetPlayer(one).SpawnTank(one * 4, -8, force: true));
            // Frames between the players keep their tanks from appearing at the same moment, which
            // would leave their order open.
            match.Advance(frames: 2);
        }
        match.Advance(seconds: 2);
    }

    /// <summary>Streaks count until the own tank is destroyed. With equal streaks, whoever has a tank has more stars.</summary>
    [Test]
    public void StandingsFollowKillStreaks()
    {
        using var match = Open("Duel");
        Begin(match, players: 5);
        AssertAll(match, "01:0 12:0 23:0 34:0 45:0", static () => standings);
        match.Destroy(1, killer: 4);
        match.Destroy(2, killer: 4);
        match.Destroy(3, killer: 5);
        match.Advance(seconds: 1);
        // Player 4 has two kills and player 5 has one. Those without a tank follow in reverse
        // order of their destruction, the last one destroyed first.
        AssertAll(match, "04:2 15:1 23:0 32:0 41:0", static () => standings);
        // Players count from 1, so killer 0 is none of them. The streak of player 4 ends and
        // nobody gains one.
        match.Destroy(4, killer: 0);
        match.Advance(seconds: 1);
        AssertAll(match, "05:1 14:0 23:0 32:0 41:0", static () => standings);
    }

    [Test]
    public void ALeaderboardCanRankTeams()
    {
        using var match = new PlayerMatch(clients: 3, delay: 0.075, arena: "  Standings\n    + OfModes.TeamStandings\n");
        Begin(match, players: 3);
        match.Destroy(1, killer: 3);
        match.Advance(seconds: 3);
        match.server.Run(static () => GetPlayer(1).JoinTeam(GetPlayer(2).team)); // which ends the first team
        match.Advance(seconds: 1);
        string ranking = match.server.Run(static () => standings);
        // Two teams remain, that of player 3 with one kill and the joined one with none. Their
        // names are left open, as only ranks and scores matter.
        Assert.That(ranking, Does.Match("^0.:1 1.:0$"));
        AssertAll(match, ranking, static () => standings);
        Assert.That(match.clients[2].Run(static () => Leaderboard.GetLeaderboard(0)!.GetParticipantForPlayer(localPlayer)!.rank), Is.Zero);
    }

    /// <summary>One player joins while it runs, and one during the results.</summary>
    [TestCase("Duel"), TestCase("Derby")]
    public void ATournamentEndsWithTheScoreLimitAndShowsItsBestThree(string template)
    {
        using var match = Open(template, clients: 3);
        Begin(match, players: 3);
        match.Destroy(3, killer: 2);
        match.Join("4 Player 4");
        match.Advance(seconds: 1);
        AssertClocks(match);
        // Three kills by player 1 reach the limit of 3. The victim needs a new tank for each, as
        // its last one is gone.
        for (int i = 0; i < 3; i++)
        {
            match.server.Run(static () => GetPlayer(3).SpawnTank(0, -8, force: true));
            match.Advance(seconds: 2);
            match.Destroy(3, killer: 1);
        }
        match.Advance(seconds: 1);
        match.Join("5 Player 5");
        match.Advance(seconds: 1);
        string results = match.server.Run(static () => tournament);
        // The dots stand for the names, which differ between the player and the team tournament.
        // The single point belongs to player 2 for the kill before the loop.
        Assert.That(results, Does.Match("^results 0.:3 1.:1 2.:0$"));
        AssertAll(match, results, static () => tournament);
        match.Advance(seconds: 2);
        AssertAll(match, "next", static () => tournament);
        match.Advance(seconds: 6);
        // Another tournament has begun by now, and no score may be left over from the last one.
        Assert.That(match.clients[0].Run(static () => tournament), Does.StartWith("runs 0").And.Not.Contain(":1"));
    }

    private static void AssertClocks(PlayerMatch match)
    {
        // No time passes between the question to the server and those to the clients, so the
        // clocks can be compared directly.
        float left = match.server.Run(static () => Tournament.timeUntilTournamentEnds);
        foreach (var client in match.clients)
            Assert.That(client.Run(static () => Tournament.timeUntilTournamentEnds), Is.EqualTo(left).Within(0.1), client.name);
    }

    /// <summary>Kills come so fast that ranks change many times within the playback delay.</summary>
    [TestCase("Duel", 1), TestCase("Derby", 2), TestCase("Duel Derby", 3)]
    public void EveryClientAgreesWithTheServerWhenTheMatchIsHeldStill(string templates, int seed)
    {
        using var match = Open(templates, clients: 8);
        Begin(match, players: 8);
        // With a fixed seed, the same kills follow at the same intervals, so a failure can be
        // repeated.
        var random = new RandomGenerator((ulong)seed);
        for (int round = 0; round < 12; round++)
        {
            for (int i = 0; i < 20; i++)
            {
                // The numbers are drawn outside and passed in, as a static lambda cannot capture
                // them.
                match.server.Run((random.Range(0, 1000), random.Range(0, 1000)), static dice => KillSomeone(dice.Item1, dice.Item2));
                match.Advance(frames: random.Range(0, 12));
            }
            // Player 8 belongs to the last client, so after it leaves, numbers 1 to 7 still match
            // the clients at indexes 0 to 6.
            if (round == 5)
                match.server.Run(static () => NetworkTransportManager.instance.Disconnect(GetPlayer(8).id.owner, "Test"));
            match.Advance(seconds: 1);
            AssertAgreement(match, players: round < 5 ? 8 : 7);
        }
    }

    /// <summary>
    /// Compares each player's view on the server with that of the client at index number - 1, which
    /// requires that players were numbered in the order of the clients.
    /// </summary>
    private static void AssertAgreement(PlayerMatch match, int players)
    {
        for (int number = 1; number <= players; number++)
        {
            string expected = match.server.Run(number, static one => DescribeAll(GetPlayer(one)));
            string shown = match.clients[number - 1].Run(static () => DescribeAll(localPlayer));
            if (shown != expected) // unless a tournament has just begun or ended
            {
                match.Advance(seconds: 0.5);
                // Both sides are asked again, as the server's state has moved on during the wait
                // as well.
                expected = match.server.Run(number, static one => DescribeAll(GetPlayer(one)));
                shown = match.clients[number - 1].Run(static () => DescribeAll(localPlayer));
            }
            Assert.That(shown, Is.EqualTo(expected), "player " + number);
        }
    }

    /// <summary>The best, and the player's own place.</summary>
    private static string DescribeAll(TankPlayer player) =>
        $"{standings}, {Describe([Leaderboard.GetLeaderboard(0)!.GetParticipantForPlayer(player)])}\n"
        + $"{tournament}, {Describe([Tournament.activeTournament?.GetParticipantForPlayer(player)])}";

    /// <summary>
    /// Any two numbers from 0 up will do, as the remainder picks the player: with 8 players, 999
    /// gives index 7. Numbers such as 3 and 11 pick the same player, who then destroys their own
    /// tank.
    /// </summary>
    private static void KillSomeone(int killer, int victim)
    {
        var players = GetPlayers().ToList();
        // Everyone without a tank gets one first, so that the victim has something to lose. Places
        // are 60 units apart and repeat after ten indexes.
        foreach (var player in players)
            if (player.tank.isNullReference)
                player.SpawnTank(player.id.index % 10 * 60, -8, force: true);
        players[victim % players.Count].tank.Damage(new(players[killer % players.Count]), 1000);
    }
}
