namespace Game.TankPlayerTeamComponents.Messages;

/// <summary>A player who joined the team or left it; which of the two, its handler knows.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Player : NetworkWorldIdMessage<Player>
{
    public TankPlayer.TankPlayerReference player;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayer.SerializeTankPlayerReference(writer, player);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        player = TankPlayer.DeserializeTankPlayerReference(reader);
}

/// <summary>A team that came onto the list of all teams or left it; shown at once, as nothing on it moves.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Team : NetworkWorldIdMessage<Team>
{
    public TankPlayerTeam.TankPlayerTeamReference team;

    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayerTeam.SerializeTankPlayerTeamReference(writer, team);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        team = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
}
