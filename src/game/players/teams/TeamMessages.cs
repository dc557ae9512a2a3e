namespace Game.TankPlayerTeamComponents.Messages;

/// <summary>A player who joined or left the team. Each has its own handler.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Player : PlayerMessage<Player>;

/// <summary>A request without data, which only names who sent it. No object has a handler for it.</summary>
[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class PlayerRequest : NetworkWorldIdMessage<PlayerRequest>
{
    /// <summary>The player whose connection it came from.</summary>
    public TankPlayer.TankPlayerReference player;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => Log.Info("Writing Data");

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        player = new(TankPlayer.GetTankPlayerForConnection(connection));
}

/// <summary>A team that was added to or removed from the list of all teams. It has no playback delay.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Team : TeamMessage<Team>
{
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;
}
