using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game;

/// <summary>
/// Brings a player who joins a friend's match into the friend's team. The server does not know whom the player follows: it counts all
/// friends, and makes the first two players opponents.
/// </summary>
internal static class FriendsTeam
{
    private const float longestSearch = 3;

    /// <summary>Whose match the player is about to join; null for any other way into a match.</summary>
    public static string? friendId { get; set; }

    public static void Initialize() => TankPlayerController.onControllerAdded += OnControllerAdded;

    private static void OnControllerAdded(TankPlayerController controller)
    {
        if (friendId is { } followed)
            RoutineHelper.StartRoutineOnInstance(JoinTeamOf(followed, controller.player));
        friendId = null;
    }

    /// <summary>A client only knows the members of teams that it views.</summary>
    private static Steps JoinTeamOf(string followed, TankPlayer player)
    {
        var viewed = new List<Team>();
        var team = FindTeamOf(followed);
        player.StartViewingTeamsList();
        for (double end = Time.time + longestSearch; team.isNullReference && Time.time < end; team = FindTeamOf(followed))
        {
            ViewNewTeams(player, viewed);
            yield return Wait.Frame;
        }
        if (!team.isNullReference && team != player.team)
            player.JoinTeam(team);
        foreach (var other in viewed)
            player.StopViewingTeam(other);
        player.StopViewingTeamsList();
    }

    private static Team FindTeamOf(string playerId)
    {
        for (int i = 0; i < TankPlayer.playerCount; i++)
            if (TankPlayer.GetPlayer(i) is { } known && known.userId == playerId)
                return known.team;
        return default;
    }

    private static void ViewNewTeams(TankPlayer player, List<Team> viewed)
    {
        for (int i = 0; i < TankPlayerTeam.teamsListCount; i++)
        {
            var team = TankPlayerTeam.GetTeamsListItem(i);
            if (viewed.Contains(team))
                continue;
            viewed.Add(team);
            player.StartViewingTeam(team);
        }
    }
}
