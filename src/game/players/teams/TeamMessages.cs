namespace Game.TankPlayerTeamComponents.Messages;

/// <summary>A player who joined or left the team. Each has its own handler.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Player : PlayerMessage<Player>;

/// <summary>A team that was added to or removed from the list of all teams. It has no playback delay.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class Team : TeamMessage<Team>
{
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;
}
