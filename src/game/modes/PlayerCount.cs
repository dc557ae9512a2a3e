using Game.Messages;

namespace Game;

/// <summary>Tells all clients how many players and teams the match has, as they do not know all of them.</summary>
public sealed class PlayerCount : NetworkWorldAlwaysVisibleBehaviour
{
    internal static readonly int playersBits = BitUtilities.GetBitsForValue(100);
    internal static readonly int teamsBits = BitUtilities.GetBitsForValue(64);

    public static int players { get; private set; }
    public static int teams { get; private set; }

    private NetworkWorldIdMessageHandlerDelayed<SetPlayers> _setPlayersMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<SetTeams> _setTeamsMessageHandler = null!;

    /// <summary>Creates the message handlers. Messages are written in this order, so it must be the same on all peers.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        _setPlayersMessageHandler = new(id, static (message, _) => players = message.players);
        _setTeamsMessageHandler = new(id, static (message, _) => teams = message.teams);
    }

    protected override void OnUpdate()
    {
        if (!localAuthority)
            return;
        if (players != TankPlayer.playerCount)
            _setPlayersMessageHandler.QueueMessage().players = players = TankPlayer.playerCount;
        if (teams != TankPlayerTeam.teamCount)
            _setTeamsMessageHandler.QueueMessage().teams = teams = TankPlayerTeam.teamCount;
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(players, playersBits, writeSign: false);
        writer.Write(teams, teamsBits, writeSign: false);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        players = reader.ReadInt(playersBits, readSign: false);
        teams = reader.ReadInt(teamsBits, readSign: false);
    }
}
