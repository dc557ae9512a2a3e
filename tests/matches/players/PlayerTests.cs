/*
 * Plays matches between a server and simulated clients and checks what the players learn of
 * joining, spawning, dying, spectating and leaving. AssertAgreement is the core of the long test:
 * it advances the match by a second, lets the server describe what a client should know, and
 * compares this with the client's own description. Its calls therefore use up match time, and the
 * waits between them count on that. Code for a peer runs in static lambdas, which cannot capture
 * locals: values go in as arguments, and event handlers leave their results in _destroyer and
 * _victims for a later Run.
 */
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

public class PlayerTests
{
    /// <summary>A host and three clients; 100 ms round trip, 2 % loss.</summary>
    [Test]
    public void ClientsAgreeWithTheServerFromJoiningToLeaving()
    {
        using var match = new PlayerMatch(clients: 3, delay: 0.05, jitter: 0.01, loss: 0.02f, hosted: true);
        match.clients[0].Run("Tank_StandardHeal", ChooseTank);
        match.server.Run("Tank_StandardShield", ChooseTank);
        AssertAgreement(match, "two teams");

        int hostsTeam = match.server.Run(static () => localPlayer.team.teamId);
        foreach (var client in match.clients)
            client.Run(hostsTeam, static team => localPlayer.JoinTeam(new(team)));
        match.Advance(seconds: 1);
        match.server.Run(static () =>
        {
            TankPlayer.CreateLocalPlayer(); // it chooses no tank, and is disconnected later
            // The host and the three clients already fill the team, so the newcomer is refused. It
            // must be the last of GetPlayers() for this check to ask the right player.
            Assert.That(GetPlayers().Last().JoinTeam(localPlayer.team), Is.False, "a fifth");
            Assert.That(localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y));
        });
        match.Spawn(1, 2, 3);
        Assert.That(
            AssertAgreement(match, "one team"),
            Does.Contain("Player, Tank_StandardShield, 1").And.Contain("Player 1, Tank_StandardHeal, 1")
        );

        // Killer 0 means that nobody did it. In the descriptions below, the number after the
        // tank's name is the stars: 1 with a living tank, 0 after its loss.
        match.Destroy(number: 1, killer: 0);
        Assert.That(AssertAgreement(match, "a death"), Does.Contain("Player 1, Tank_StandardHeal, 0").And.EndWith("looks at nothing"));
        match.Advance(seconds: 3);
        // The host's name is plain "Player", the clients' names have a number. EndWith is needed
        // here, as "looks at Player 2" would also contain "looks at Player".
        Assert.That(AssertAgreement(match, "a teammate to look at"), Does.EndWith("looks at Player"));
        match.clients[0].Run(static () => localPlayer.SpectatePlayer(new(GetPlayer(2))));
        Assert.That(AssertAgreement(match, "another one"), Does.EndWith("looks at Player 2"));

        // Respawning takes 30 seconds. One check, a wait of 3 seconds and two more checks have
        // used 1 + 3 + 1 + 1 = 6 of them.
        match.clients[0].Run(static () => Assert.That(localPlayer.timeUntilNextRespawn, Is.EqualTo(24).Within(0.1)));
        // This leaves one second, so the request below comes too early, even with force set on a
        // client. The check after it uses up that second, and another 0.1 passes the limit.
        match.Advance(seconds: 23);
        match.clients[0].Run(static () => localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y, force: true));
        Assert.That(AssertAgreement(match, "a second too early"), Does.Contain("Player 1, Tank_StandardHeal, 0"));
        match.Advance(seconds: 0.1);
        match.Spawn(1);
        Assert.That(
            AssertAgreement(match, "a second life"),
            Does.Contain("Player 1, Tank_StandardHeal, 1").And.EndWith("looks at Player 1")
        );

        match.clients[2].Run(static () => Frame.Reset());
        // AssertAgreement pairs clients[number - 1] with player number, and asks each client in
        // the list. Removing the last one keeps the pairs of the others intact.
        match.clients.RemoveAt(2);
        match.Advance(seconds: 10);
        Assert.That(AssertAgreement(match, "one has left"), Does.Contain("Player 2").And.Not.Contain("Player 3"));
    }

    [Test]
    public void DestroyingTheOwnTankIsNoKill()
    {
        using var match = new PlayerMatch(clients: 2);
        match.Spawn(1, 2);
        // The names are appended, so a reported suicide would give "Player 2Player 1" and a
        // repeated report "Player 2Player 2".
        match.clients[0].Run(static () => localPlayer.onDestroyedPlayerTank += static info => _victims += info.name);
        match.Destroy(2, killer: 1);
        match.Destroy(1, killer: 1);
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => _victims), Is.EqualTo("Player 2"));
    }

    private static string _destroyer = "";

    [TestCase(0, "nobody"), TestCase(1, "oneself"), TestCase(2, "Player 2")]
    public void PlayersLearnWhoDestroyedTheirTank(int killer, string expected)
    {
        using var match = new PlayerMatch(clients: 2);
        match.Spawn(1);
        match.clients[0].Run(static () => localPlayer.onTankDestroyedByPlayer += static info => _destroyer = Describe(info));
        match.Destroy(1, killer);
        match.Advance(seconds: 0.5);
        Assert.That(match.clients[0].Run(static () => _destroyer), Is.EqualTo(expected));
    }

    /// <summary>
    /// Tells the destroyer as the local player sees it, so it must run in the victim's client. The
    /// null reference is ruled out before the player is compared or named.
    /// </summary>
    private static string Describe(DestroyedPlayerTankInfo destroyer) =>
        destroyer.player.isNullReference ? "nobody"
        : destroyer.player == localPlayer ? "oneself"
        : destroyer.name;

    private static string _victims = "";

    [Test]
    public void AServerReportsHowAPlayerFared()
    {
        // The closing quotes set the margin: the first line keeps two leading spaces, the second
        // four, and the empty line leaves a line break at the end.
        const string arena = """
              Analytics
                + ServerAnalytics

            """;
        // A delay of 75 ms each way makes the ping of 150 expected below. With a loss of 10 %, the
        // measured percentage varies by chance, so the pattern accepts 5 to 19.
        using var match = new PlayerMatch(clients: 2, delay: 0.075, loss: 0.1f, arena: arena);
        match.Spawn(1, 2);
        match.Destroy(1, killer: 2);
        // The second client destroys an enemy and then itself. The report counts this as one kill
        // and one suicide, but no death.
        match.Destroy(2, killer: 2);
        match.clients[1].Run(static () => Frame.Reset());
        match.Advance(seconds: 10);
        string[] events = match.server.Run(static () => backend.events.ToArray());
        // Two tanks were destroyed, yet just one Tank_Destroyed event is expected, followed by the
        // one about the player who left.
        Assert.That(events, Has.Length.EqualTo(2));
        Assert.That(events[0], Does.StartWith("Tank_Destroyed "));
        Assert.That(
            events[1],
            Does.Match(
                "^Player_Left User_Id=2 Kills=1 Deaths=0 Suicides=1 Playtime=[0-9.]+ Average_Ping=150 Max_Ping=150 Packets_Lost=[0-9]+ Packet_Loss_Percentage=([5-9]|1[0-9])$"
            )
        );
    }

    [Test]
    public void TeammatesLearnThatAPlayerHasSpottedAnEnemy()
    {
        using var match = new PlayerMatch(clients: 3);
        match.clients[0].Run(static () => localPlayer.spottedEnemy = true);
        match.Advance(seconds: 0.5);
        // The third client is in the first one's team, as new players are spread over two teams in
        // turn.
        Assert.That(match.clients[2].Run(static () => GetPlayer(1).spottedEnemy), "a teammate");
    }

    /// <summary>Checks after a second that all clients agree with the server, and returns the first client's state.</summary>
    private static string AssertAgreement(PlayerMatch match, string moment)
    {
        match.Advance(seconds: 1);
        for (var number = 1; number <= match.clients.Count; number++)
        {
            // The server knows all players, a client just those replicated to it. The server's
            // list is therefore cut down to the players visible to the connection that owns this
            // client's player.
            var expected = match.server.Run(
                number,
                static number =>
                    Describe(GetPlayers().Where(player => player.IsConnectionVisible(GetPlayer(number).id.owner!)), GetPlayer(number))
            );
            Assert.That(match.clients[number - 1].Run(static () => Describe(GetPlayers(), localPlayer)), Is.EqualTo(expected), moment);
        }
        return match.clients[0].Run(static () => Describe(GetPlayers(), localPlayer));
    }

    /// <summary>
    /// Gives both sides a text that can be compared. Sorting by id removes differences in the order
    /// of the players, and rounding hides small differences in position. The team's members stay in
    /// the order of their slots, so a different order on a client counts as a disagreement.
    /// </summary>
    private static string Describe(IEnumerable<TankPlayer> players, TankPlayer viewer) =>
        string.Join(
            '\n',
            players
                .OrderBy(static player => player.id.index)
                .Select(static player =>
                    $"{player.name}, {player.tankSettings?.name}, {player.stars}, {player.tank.tankId}, {player.team.name}: "
                    + string.Join(", ", Enumerable.Range(0, player.team.playerCount).Select(place => player.team.players[place].playerId))
                )
        )
        + $"\nfrom {(int)MathF.Round(viewer.position.X)}, {(int)MathF.Round(viewer.position.Y)} looks at "
        + viewer.currentSpectateTarget switch
        {
            null => "nothing",
            TankPlayer watched => watched.name,
            _ => "a place",
        };
}
