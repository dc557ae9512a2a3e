/*
 * Checks the markers that clients show for a teammate's tank, over connections that delay and lose
 * packets. Open puts players 1 and 2 on one team and player 3 on another, then spawns the tank of
 * player 1. One test counts the markers before and after that tank is destroyed, the other moves
 * it and compares positions.
 */
using System.Numerics;
using Game;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfModes;

public class TeammateMarkerTests
{
    private static TankObjectiveIndicator? marker => ObjectiveIndicator<TankObjectiveIndicator>.GetIndicator(0);

    /// <summary>The third player is on no team with them.</summary>
    private static PlayerMatch Open()
    {
        var match = new PlayerMatch(clients: 3, delay: 0.05, jitter: 0.02, loss: 0.02f);
        match.server.Run(static () =>
        {
            GetPlayer(3).CreateTeam();
            GetPlayer(2).JoinTeam(GetPlayer(1).team);
        });
        match.Spawn(1);
        return match;
    }

    [Test]
    public void OnlyTeammatesSeeAMarkerAndOnlyWhileTheTankLives()
    {
        using var match = Open();
        // One entry for each client in order: the tank's owner has no marker for it, the teammate
        // has one, the third player none.
        Assert.That(CountMarkers(), Is.EqualTo([0, 1, 0]));
        match.Destroy(1, killer: 0);
        match.Advance(seconds: 1);
        Assert.That(CountMarkers(), Is.EqualTo([0, 0, 0]));

        IEnumerable<int> CountMarkers() =>
            match.clients.Select(static client => client.Run(static () => ObjectiveIndicator<TankObjectiveIndicator>.indicators));
    }

    /// <summary>Only rounded steps travel, and in each frame another viewer may join: no error may add up.</summary>
    [Test]
    public void AMarkerStandsWhereTheTankStandsAlsoAfterManySteps()
    {
        using var match = Open();
        for (int i = 0; i < 300; i++)
        {
            match.server.Run(
                i,
                static step => GetTank().transform.position += new Vector3(MathF.Sin(step * 0.7f), MathF.Cos(step), 0) * 0.13f
            );
            match.Advance(frames: 1);
            // This client must build its marker in the middle of the movement and is then checked
            // like the second.
            if (i == 150)
                match.server.Run(static () => GetPlayer(3).JoinTeam(GetPlayer(1).team));
        }
        match.Advance(seconds: 1);
        (float x, float y) = match.server.Run(static () => (GetTank().localPosition.X, GetTank().localPosition.Y));
        // Client 1 drives the tank itself and has no marker to compare.
        foreach (var viewer in match.clients.Skip(1))
        {
            (float shownX, float shownY) = viewer.Run(static () => (marker!.position.X, marker.position.Y));
            Assert.That(Vector2.Distance(new(x, y), new(shownX, shownY)), Is.LessThan(0.02f));
        }
    }

    private static PlayerTank GetTank() => (PlayerTank)GetPlayer(1).tank.id!.networkObject;
}
