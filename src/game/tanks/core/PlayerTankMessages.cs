using System.Numerics;

namespace Game.TankComponents;

/// <summary>What the owner asks of the tank in one frame.</summary>
[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class UpdateInputMessage : NetworkWorldIdMessage<UpdateInputMessage>
{
    public CompressedInput input;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => input.Write(writer);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) => input = new(reader);
}

/// <summary>A wish of the owner that needs no words: which one, its handler says.</summary>
[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class EmptyRequest : NetworkWorldIdMessage<EmptyRequest>
{
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
}

/// <summary>All that the tank has gathered in this life.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class AddResourcesMessage : NetworkWorldIdMessage<AddResourcesMessage>
{
    public int resources;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(resources, PlayerTank.resourcesBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        resources = reader.ReadInt(PlayerTank.resourcesBits, readSign: false);
}

/// <summary>The tank begins to grow, on all peers at the same moment.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class LevelUpMessage : NetworkWorldIdMessage<LevelUpMessage>
{
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => PlayerTank.levelUpDelay;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
}

/// <summary>Answers one input: where it brought the tank.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class UpdateRemoteStateMessage : NetworkWorldIdMessage<UpdateRemoteStateMessage>
{
    public Vector2 position;
    public Vector2 velocity;
    public Quaternion rotation;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(position.X);
        writer.Write(position.Y);
        writer.Write(Euler.FromRotation(rotation).Z);
        writer.Write(velocity.X);
        writer.Write(velocity.Y);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        position = new(reader.ReadFloat(), reader.ReadFloat());
        rotation = Euler.ToRotation(new(0, 0, reader.ReadFloat()));
        velocity = new(reader.ReadFloat(), reader.ReadFloat());
    }
}

/// <summary>The tank belongs to somebody else now, or to nobody.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ChangePlayerMessage : NetworkWorldIdMessage<ChangePlayerMessage>
{
    public TankPlayer.TankPlayerReference player;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayer.SerializeTankPlayerReference(writer, player);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        player = TankPlayer.DeserializeTankPlayerReference(reader);
}
