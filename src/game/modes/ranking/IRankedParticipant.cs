namespace Game;

/// <summary>A player or team with a place in a ranking.</summary>
public interface IRankedParticipant
{
    /// <summary>0 is the best.</summary>
    int rank { get; set; }
    string name { get; }
    int score { get; }

    /// <summary>The team itself, or the one that the player is in.</summary>
    TankPlayerTeam.TankPlayerTeamReference team { get; }
}
