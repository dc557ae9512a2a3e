namespace Game;

/// <summary>Compares references to players by id, for hashed collections.</summary>
public sealed class TankPlayerIdComparer : IEqualityComparer<TankPlayer.TankPlayerReference>
{
    public bool Equals(TankPlayer.TankPlayerReference left, TankPlayer.TankPlayerReference right) => left.playerId == right.playerId;

    public int GetHashCode(TankPlayer.TankPlayerReference player) => player.playerId;
}

/// <summary>Compares references to teams by id, for hashed collections.</summary>
public sealed class TankPlayerTeamIdComparer : IEqualityComparer<TankPlayerTeam.TankPlayerTeamReference>
{
    public bool Equals(TankPlayerTeam.TankPlayerTeamReference left, TankPlayerTeam.TankPlayerTeamReference right) =>
        left.teamId == right.teamId;

    public int GetHashCode(TankPlayerTeam.TankPlayerTeamReference team) => team.teamId;
}
