/*
 * Checks what a player looks at: the killer, a teammate, a spawn point, the own tank or nothing.
 * The tests change the target on the server or by a client's request, let time pass, and call
 * Watched, which reads the first client's target and requires the server to have the same. Several
 * tests make two changes in one frame or close together, where the order of the messages decides
 * the result. Others stay on the server and check the choice of spawn points and the queue of
 * players.
 */
using System.Numerics;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

public class SpectatingTests
{
    [Test]
    public void TheVictimMaySpectateTheKillerForEightSeconds()
    {
        using var match = new PlayerMatch(clients: 3, delay: 0.05);
        match.Spawn(1, 2, 3);
        match.Destroy(number: 1, killer: 2);
        match.Advance(seconds: 1);
        Assert.That(Watched(match), Is.EqualTo("nothing"));
        match.clients[0].Run(static () => localPlayer.SpectatePlayer(new(GetPlayers().First(static player => player.name == "Player 2"))));
        // The killer is still watched 7.5 seconds after the loss, but no longer after 8.5, so the
        // limit of eight seconds lies between the two checks.
        match.Advance(seconds: 6.5);
        Assert.That(Watched(match), Is.EqualTo("Player 2"));
        match.Advance(seconds: 1);
        Assert.That(Watched(match), Is.EqualTo("Player 3"), "the teammate");

        // The teammate dies, and a spawn point is chosen four seconds later.
        match.Destroy(number: 3, killer: 0);
        match.Advance(seconds: 1);
        Assert.That(Watched(match), Is.EqualTo("nothing"));
        match.Advance(seconds: 4);
        Assert.That(Watched(match), Is.EqualTo("a place"));
    }

    /// <summary>
    /// Works for player 1, whose client is the first. It must be called after the match has
    /// advanced far enough for the target to arrive, as a late message counts as a disagreement.
    /// </summary>
    private static string Watched(PlayerMatch match)
    {
        var seen = match.clients[0].Run(static () => Describe(localPlayer.currentSpectateTarget));
        Assert.That(match.server.Run(static () => Describe(GetPlayer(1).currentSpectateTarget)), Is.EqualTo(seen));
        return seen;
    }

    /// <summary>
    /// A player who drives is its own target, so the own name stands for the own tank.
    /// </summary>
    private static string Describe(ISpectateTarget? target) =>
        target switch
        {
            null => "nothing",
            TankPlayer player => player.name!,
            _ => "a place",
        };

    [Test]
    public void TheLastSpectateTargetOfAFrameCounts()
    {
        using var match = new PlayerMatch(clients: 3, delay: 0.05);
        match.Spawn(1, 2, 3);
        match.server.Run(static () =>
        {
            // Three changes in one frame: the lost tank leaves nothing to look at, then player 2
            // becomes the target, then the new team has no teammate to watch. The client must end
            // with the last one, a spawn point.
            GetPlayer(1).tank.Damage(default, 1000);
            GetPlayer(1).SpectatePlayer(new(GetPlayer(2)));
            GetPlayer(1).CreateTeam();
        });
        match.Advance(seconds: 1);
        Assert.That(Watched(match), Is.EqualTo("a place"), "alone in a new team");

        match.server.Run(static () =>
        {
            // The reverse order of events: the target is set first and dies in the same frame. A
            // client that applied the target last would go on watching a player without a tank.
            GetPlayer(1).SpectatePlayer(new(GetPlayer(2)));
            GetPlayer(2).tank.Damage(default, 1000);
        });
        match.Advance(seconds: 1);
        Assert.That(Watched(match), Is.EqualTo("nothing"));
    }

    /// <summary>The messages about the lost tank and the new target become due in the same frame.</summary>
    [Test]
    public void ALongFrameDoesNotSkipSpectatingTheKiller()
    {
        using var match = new PlayerMatch(clients: 2);
        match.Spawn(1, 2);
        match.Destroy(number: 1, killer: 2);
        // The frame between the loss and the new target puts them into different frames on the
        // server, although the client handles them in one.
        match.Advance(frames: 1);
        match.server.Run(static () => GetPlayer(1).SpectatePlayer(new(GetPlayer(2))));
        match.Advance(frames: 5);
        // The first client alone takes these steps.
        Peer.Step(seconds: 0.2, frames: 5, match.clients[0]);
        Assert.That(Watched(match), Is.EqualTo("Player 2"));
    }

    /// <summary>Computer players and hosts change teams with a tank.</summary>
    [Test]
    public void NobodyGoesOnWatchingAFormerTeammate()
    {
        using var match = new PlayerMatch(clients: 3);
        match.server.Run(static () =>
        {
            // The teams are settled before the tanks appear, and player 1 gets no tank, so it is
            // free to watch the others.
            GetPlayer(2).JoinTeam(GetPlayer(1).team);
            GetPlayer(3).JoinTeam(GetPlayer(1).team);
        });
        match.Advance(seconds: 0.5);
        match.Spawn(2, 3);
        match.server.Run(static () => GetPlayer(1).SpectatePlayer(new(GetPlayer(2))));
        match.Advance(seconds: 0.5);
        Assert.That(Watched(match), Is.EqualTo("Player 2"));
        // Player 2 keeps its tank and could still be watched, but is no teammate any more. Player
        // 3 is the one left in the team with a tank.
        match.server.Run(static () => GetPlayer(2).CreateTeam());
        match.Advance(seconds: 0.5);
        Assert.That(Watched(match), Is.EqualTo("Player 3"));
    }

    [Test]
    public void WhoLosesWhatHeWatchesLooksAtATeammate()
    {
        using var match = new PlayerMatch(clients: 3);
        match.server.Run(static () => GetPlayer(3).JoinTeam(GetPlayer(1).team));
        match.Spawn(2, 3);
        match.server.Run(static () =>
        {
            GetPlayer(1).SpectatePlayer(new(GetPlayer(2)));
            // The target is lost in the frame in which it was set. Player 2 still has its tank, so
            // the change to the teammate comes from this call alone.
            GetPlayer(1).OnViewTargetLost();
        });
        match.Advance(seconds: 0.5);
        Assert.That(Watched(match), Is.EqualTo("Player 3"));
    }

    [Test]
    public void WhoWantsAnotherSpawnPointNeverGetsTheSame()
    {
        using var match = new PlayerMatch(clients: 1);
        match.server.Run(static () =>
        {
            var seen = new HashSet<ISpectateTarget>();
            // The arena has three spawn points, so each round chooses between the two others.
            // Thirty rounds make it very unlikely that one of the three is never seen.
            for (int i = 0; i < 30; i++)
            {
                var watched = GetPlayer(1).currentSpectateTarget!;
                seen.Add(watched);
                GetPlayer(1).SpectateRandomSpawnPoint();
                Assert.That(GetPlayer(1).currentSpectateTarget, Is.Not.SameAs(watched));
            }
            Assert.That(seen, Has.Count.EqualTo(3));
        });
    }

    [Test]
    public void TheViewGlidesToANearTargetAndJumpsToAFarOne()
    {
        using var match = new PlayerMatch(clients: 2);
        float start = match.server.Run(static () => GetPlayer(1).position.X);
        match.server.Run(static () => GetPlayer(2).SpawnTank(GetPlayer(1).position.X + 10, 0, force: true));
        match.Advance(seconds: 1);
        match.server.Run(static () => GetPlayer(1).SpectatePlayer(new(GetPlayer(2))));
        match.Advance(seconds: 0.5);
        // Half a second after the change the view is still on its way. A jump would already give
        // 10, and a view that stands still 0.
        Assert.That(GetWay(), Is.InRange(2, 9));
        match.Advance(seconds: 1);
        Assert.That(GetWay(), Is.EqualTo(10).Within(0.1));

        match.server.Run(static () =>
        {
            // The target is now 30 units away from the view. After 0.4 seconds, when a glide would
            // still be under way, the view must have covered the whole 10 + 30 = 40.
            GetPlayer(2).tank.transform!.position += new Vector3(30, 0, 0);
            GetPlayer(1).SpectatePlayer(new(GetPlayer(2)));
        });
        match.Advance(seconds: 0.4);
        Assert.That(GetWay(), Is.EqualTo(40).Within(0.1));

        // Measures along x alone, from the server's view at the start to the client's present one.
        float GetWay() => match.clients[0].Run(static () => localPlayer.position.X) - start;
    }

    [Test]
    public void AQueueHoldsEachPlayerOnce()
    {
        using var match = new PlayerMatch(clients: 2);
        match.server.Run(static () =>
        {
            var queue = new TankPlayer.SpectateTargetPlayerQueue();
            // The second 2 is ignored and does not move the player to the end: the queue stays 2,
            // 1.
            foreach (int number in new[] { 2, 1, 2 })
                queue.AddPlayer(GetPlayer(number));
            Assert.That(queue.players, Is.EqualTo(new[] { GetPlayer(2), GetPlayer(1) }));
            queue.RemovePlayer(GetPlayer(2));
            Assert.That(queue.players, Is.EqualTo(new[] { GetPlayer(1) }));
        });
    }

    [Test]
    public void ADrivingPlayerAlwaysWatchesTheOwnTank()
    {
        using var match = new PlayerMatch(clients: 2);
        match.Spawn(1, 2);
        // The server and the client both try to turn the view away from a living tank. CreateTeam
        // would do so too if it were allowed while driving.
        match.server.Run(static () => GetPlayer(1).OnViewTargetLost());
        match
            .clients[0]
            .Run(static () =>
            {
                localPlayer.SpectateRandomSpawnPoint();
                localPlayer.SpectateBestTarget();
                localPlayer.CreateTeam();
            });
        match.Advance(seconds: 1);
        Assert.That(Watched(match), Is.EqualTo("Player 1"));
    }
}
