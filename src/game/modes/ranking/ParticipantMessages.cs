namespace Game;

/// <summary>Each ranking sends ranks as a message type of its own.</summary>
public abstract class ParticipantRankMessage<T> : NetworkWorldIdMessage<T>
    where T : ParticipantRankMessage<T>
{
    public int rank;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write((byte)rank);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        rank = reader.ReadByte();
}

/// <summary>Each ranking sends scores as a message type of its own.</summary>
public abstract class ParticipantScoreMessage<T> : NetworkWorldIdMessage<T>
    where T : ParticipantScoreMessage<T>
{
    public int score;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write((short)score);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        score = reader.ReadShort();
}
