/*
 * Keeps a score of destroyed tanks for each team: every data object subscribes to its owner's
 * event, and the leaderboard brackets its own life with the network world of that data type.
 */
using Game;
using Game.LeaderboardComponents;

namespace Tests.OfModes;

/// <summary>Ranks teams by the tanks that they destroyed; the game itself has no leaderboard of teams.</summary>
public sealed class TeamStandings : TeamLeaderboard<TeamStandingsData>
{
    protected override void OnStart()
    {
        // The data type must be ready before the base class starts, and OnRemove undoes both in
        // reverse order.
        TeamStandingsData.OnNetworkWorldCreated();
        base.OnStart();
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        TeamStandingsData.OnNetworkWorldDestroyed();
    }
}

public sealed class TeamStandingsData : LeaderboardTeamData<TeamStandingsData>
{
    public override int stars => team.playerCount;
    public override Sprite? icon => team.icon;

    protected override void OnCreated(TankPlayerTeam owner)
    {
        base.OnCreated(owner);
        owner.onPlayerDestroyedTank += OnPlayerDestroyedTank;
    }

    private void OnPlayerDestroyedTank() => score++;
}
