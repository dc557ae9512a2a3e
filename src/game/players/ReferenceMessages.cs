/*
 * Supplies the reading and writing for messages whose whole payload is one player or team
 * reference, so that a derived class needs no serialization code. In each class the writer and the
 * reader must stay mirror images, since nothing in the payload says what it contains.
 */
namespace Game;

/// <summary>A message that only names a player.</summary>
public abstract class PlayerMessage<T> : NetworkWorldIdMessage<T>
    where T : PlayerMessage<T>
{
    /// <summary>
    /// Set by the sender before the message is written, and by `ReadData` on the receiver.
    /// </summary>
    public TankPlayer.TankPlayerReference player;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayer.SerializeTankPlayerReference(writer, player);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        player = TankPlayer.DeserializeTankPlayerReference(reader);
}

/// <summary>A message that only names a team.</summary>
public abstract class TeamMessage<T> : NetworkWorldIdMessage<T>
    where T : TeamMessage<T>
{
    public TankPlayerTeam.TankPlayerTeamReference team;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayerTeam.SerializeTankPlayerTeamReference(writer, team);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        team = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
}
