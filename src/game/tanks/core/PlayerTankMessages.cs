using System.Numerics;

namespace Game.TankComponents;

/// <summary>The owner's input for one frame.</summary>
[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced, cost = 1)]
public sealed class UpdateInputMessage : NetworkWorldIdMessage<UpdateInputMessage>
{
    public CompressedInput input;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => input.Write(writer);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) => input = new(reader);
}

/// <summary>A request without data; the handler that receives it defines its meaning.</summary>
[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class EmptyRequest : EmptyMessage<EmptyRequest>;

/// <summary>Total resources that the tank has collected in this life.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class AddResourcesMessage : NetworkWorldIdMessage<AddResourcesMessage>
{
    public int resources;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(resources, PlayerTank.resourcesBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        resources = reader.ReadInt(PlayerTank.resourcesBits, readSign: false);
}

/// <summary>Starts the level-up, at the same moment on all peers.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class LevelUpMessage : EmptyMessage<LevelUpMessage>
{
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => PlayerTank.levelUpDelay;
}

/// <summary>Acknowledges one input with the resulting state. The owner reconciles its prediction with it.</summary>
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
        rotation = Euler.AboutZ(reader.ReadFloat());
        velocity = new(reader.ReadFloat(), reader.ReadFloat());
    }
}

/// <summary>The tank now belongs to another player, or to none.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ChangePlayerMessage : PlayerMessage<ChangePlayerMessage>;
