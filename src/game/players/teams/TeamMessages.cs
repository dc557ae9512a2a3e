namespace Game.TankPlayerTeamComponents.Messages;

/// <summary>A player who joined or left the team. Each has its own handler.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Player : NetworkWorldIdMessage<Player>
{
    public TankPlayer.TankPlayerReference player;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayer.SerializeTankPlayerReference(writer, player);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        player = TankPlayer.DeserializeTankPlayerReference(reader);
}

/// <summary>A team that was added to or removed from the list of all teams. It has no playback delay.</summary>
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
