/*
 * Carries the match's player and team counts to the other peers. PlayerCount.OnUpdate, on the peer
 * with authority, queues a message when its count has changed, and the handlers made in
 * PlayerCount.OnCreate copy the received number into the static property.
 */
namespace Game.Messages;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetPlayers : NetworkWorldIdMessage<SetPlayers>
{
    /// <summary>
    /// Must not be negative and must fit playersBits, which is derived from 100, since no sign is
    /// written.
    /// </summary>
    public int players;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(players, PlayerCount.playersBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        players = reader.ReadInt(PlayerCount.playersBits, readSign: false);
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetTeams : NetworkWorldIdMessage<SetTeams>
{
    public int teams;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(teams, PlayerCount.teamsBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        teams = reader.ReadInt(PlayerCount.teamsBits, readSign: false);
}
