/*
 * Checks how players are assigned to teams, how they change them, and what clients learn of it.
 * Without friends, new players go to the smallest team, so those with odd numbers start in Boats
 * and those with even ones in Ducks. The tests change teams by a client's request or directly on
 * the server, advance the match, and compare the text of DescribeTeams on one peer or several. A
 * client learns of other teams by viewing the list or a single team, so the tests start this
 * before they read a client's state.
 */
using BackendPlatform.ServerModels;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

public class TeamTests
{
    /// <summary>Players 1 and 2 are in a team each.</summary>
    [TestCase("confirmed", 2)]
    [TestCase("requester", 1)]
    public void NewPlayersJoinTheirFriendsOrTheSmallestTeam(string tag, int expected)
    {
        using var match = new PlayerMatch(clients: 2);
        match.server.Run(
            tag,
            static tag =>
            {
                // The entry must exist before user 3 joins. A confirmed friend draws the player
                // into team 2. A mere requester does not, and as both teams have one member, the
                // first is taken.
                backend.friends["3"] = [new GetPlayerFriendsListResultFriend { playerId = "2", tags = [tag] }];
            }
        );
        match.Join("3 Player 3");
        match.Advance(seconds: 1);
        Assert.That(match.server.Run(expected, static expected => GetPlayer(3).team == GetPlayer(expected).team));
    }

    [Test]
    public void ATeamHasAtMostFourPlayers()
    {
        using var match = new PlayerMatch(clients: 6, delay: 0.05);
        match.clients[0].Run(static () => localPlayer.StartViewingTeamsList());
        match.Advance(seconds: 1);
        foreach (var client in match.clients)
        {
            // Boats starts with 1 3 5. The second client takes the fourth slot, the requests of
            // the fourth and sixth are refused, and the others are there already. This gives 1 3 5
            // 2, with 4 and 6 left in Ducks.
            client.Run(match.server.Run(static () => GetPlayer(1).team.teamId), static team => localPlayer.JoinTeam(new(team)));
            match.Advance(seconds: 0.5);
        }
        Assert.That(match.server.Run(static () => DescribeTeams()), Is.EqualTo("Boats: 1 3 5 2\nDucks: 4 6"));
        AssertAllSeen(match);
    }

    [Test]
    public void ATeamSlotCanBeTakenInTheFrameItIsFreed()
    {
        using var match = new PlayerMatch(clients: 5, delay: 0.05);
        match.clients[0].Run(static () => localPlayer.StartViewingTeamsList());
        // This fills the team: 1 3 5 2.
        match.server.Run(static () => Assert.That(GetPlayer(2).JoinTeam(GetPlayer(1).team)));
        match.Advance(seconds: 1);
        // The order matters, as player 4 can join just when player 3 has left. The others move up
        // and the newcomer goes to the end: 1 5 2 4. Ducks has lost both members and is gone, and
        // player 3 is in no team.
        match.server.Run(static () => Assert.That(GetPlayer(3).LeaveTeam() && GetPlayer(4).JoinTeam(GetPlayer(1).team)));
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => DescribeTeams()), Is.EqualTo("Boats: 1 5 2 4"));
    }

    /// <summary>In one frame, or in the next one with both changes in one packet.</summary>
    [TestCase(0), TestCase(1)]
    public void APlayerMayLeaveATeamAndReturnAtOnce(int framesApart)
    {
        using var match = new PlayerMatch(clients: 2, delay: 0.05);
        foreach (var client in match.clients)
            client.Run(static () => localPlayer.StartViewingTeamsList());
        match.server.Run(static () => Assert.That(GetPlayer(2).JoinTeam(GetPlayer(1).team)));
        match.Advance(seconds: 1);
        match.server.Run(static () => GetPlayer(1).LeaveTeam());
        // With 0 frames both changes fall into one frame of the server.
        match.Advance(frames: framesApart);
        match.server.Run(static () => GetPlayer(1).JoinTeam(GetPlayer(2).team));
        match.Advance(seconds: 1);
        // The order 2 1 shows that the leaving took effect as well. If the two changes cancelled
        // each other out, it would still be 1 2.
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => DescribeTeams()), Is.EqualTo("Boats: 2 1"), peer.name);
    }

    /// <summary>A changed client could otherwise join its attacker's team between two hits.</summary>
    [TestCase("join"), TestCase("create"), TestCase("leave")]
    public void NobodyChangesTeamsInAFight(string request)
    {
        using var match = new PlayerMatch(clients: 3, delay: 0.05);
        // With player 3 as a second member, the team remains when player 2 leaves it, as just an
        // empty team disappears.
        match.server.Run(static () => Assert.That(GetPlayer(3).JoinTeam(GetPlayer(2).team)));
        match.Spawn(2);
        var team = match.server.Run(static () => GetPlayer(2).team.teamId);
        Request();
        Assert.That(match.server.Run(static () => GetPlayer(2).team.teamId), Is.EqualTo(team));
        match.Destroy(number: 2, killer: 1);
        match.Advance(seconds: 0.5);
        // The same request succeeds once the tank is gone, which shows that the first one was
        // refused because of the tank and not for another reason.
        Request();
        Assert.That(match.server.Run(static () => GetPlayer(2).team.teamId), Is.Not.EqualTo(team));

        // Sends the request from the second client and waits until the server has handled it. What
        // the call returns on the client is dropped, since the server's state is what the test
        // compares. Any text but "join" and "create" means leaving.
        void Request()
        {
            match
                .clients[1]
                .Run(
                    (request, match.server.Run(static () => GetPlayer(1).team.teamId)),
                    static wish =>
                        wish.request switch
                        {
                            "join" => localPlayer.JoinTeam(new(wish.Item2)),
                            "create" => localPlayer.CreateTeam(),
                            _ => localPlayer.LeaveTeam(),
                        }
                );
            match.Advance(seconds: 0.5);
        }
    }

    [Test]
    public void AnEmptyTeamDisappearsAndItsNameIsReusedLast()
    {
        using var match = new PlayerMatch(clients: 2);
        match.clients[0].Run(static () => localPlayer.StartViewingTeamsList());
        // Player 2 was alone in Ducks, so the team vanishes with its last member. The next new
        // team is called Kites, because the name just freed goes behind the unused ones.
        match.clients[1].Run(static () => localPlayer.LeaveTeam());
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => DescribeTeams()), Is.EqualTo("Boats: 1"));
        match.clients[1].Run(static () => localPlayer.CreateTeam());
        match.Advance(seconds: 1);
        Assert.That(match.server.Run(static () => DescribeTeams()), Is.EqualTo("Boats: 1\nKites: 2"));
        AssertAllSeen(match);
    }

    [Test]
    public void OtherTeamsReplicateOnlyWhileTheyAreViewed()
    {
        using var match = new PlayerMatch(clients: 2);
        match.clients[0].Run(static () => localPlayer.StartViewingTeamsList());
        match
            .clients[0]
            .Run(match.server.Run(static () => GetPlayer(2).team.teamId), static team => localPlayer.StartViewingTeam(new(team)));
        match.Advance(seconds: 1);
        // The client now knows both teams and both players. It views team 2 in two ways, through
        // the list and by itself, and each is ended separately below.
        Assert.That(match.clients[0].Run(static () => (TankPlayerTeam.teamCount, TankPlayer.playerCount)), Is.EqualTo((2, 2)));
        match.clients[0].Run(static () => localPlayer.StopViewingTeamsList());
        match.Advance(seconds: 1);
        // Closing the list changes nothing here, as team 2 is still viewed by itself. When that
        // ends too, the own team and the own player remain.
        Assert.That(match.clients[0].Run(static () => (TankPlayerTeam.teamCount, TankPlayer.playerCount)), Is.EqualTo((2, 2)));
        match
            .clients[0]
            .Run(match.server.Run(static () => GetPlayer(2).team.teamId), static team => localPlayer.StopViewingTeam(new(team)));
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => (TankPlayerTeam.teamCount, TankPlayer.playerCount)), Is.EqualTo((1, 1)));
    }

    /// <summary>Views all teams, and checks that the client knows every team and its members.</summary>
    private static void AssertAllSeen(PlayerMatch match)
    {
        match
            .clients[0]
            .Run(static () =>
            {
                // The loop goes through the client's own list, so the first client must have
                // called StartViewingTeamsList some time before. With an empty list it would view
                // nothing.
                for (var i = 0; i < TankPlayerTeam.teamsListCount; i++)
                    localPlayer.StartViewingTeam(TankPlayerTeam.GetTeamsListItem(i));
            });
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => DescribeTeams()), Is.EqualTo(match.server.Run(static () => DescribeTeams())));
    }

    /// <summary>
    /// Describes the teams as the peer knows them in which it runs. Neither the list nor the
    /// members are sorted, so the tests also compare the order of the teams and of the slots.
    /// </summary>
    private static string DescribeTeams() =>
        string.Join(
            '\n',
            Enumerable
                .Range(0, TankPlayerTeam.teamsListCount)
                .Select(TankPlayerTeam.GetTeamsListItem)
                .Select(static team =>
                    $"{team.name}: " + string.Join(' ', Enumerable.Range(0, team.playerCount).Select(place => team.players[place].userId))
                )
        );
}
