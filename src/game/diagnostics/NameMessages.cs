namespace Game.Messages;

// Messages about the name of an object. No object has handlers for them.

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class NameRequest : NetworkWorldIdMessage<NameRequest>
{
    public string name = "";

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write(name, unicode: true);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        name = reader.ReadString(unicode: true);
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetName : NetworkWorldIdMessage<SetName>
{
    /// <summary>The object whose name it is. Its handler sets it on both sides; it does not travel.</summary>
    public NetworkWorldId id = null!;

    public string? name;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        NetworkWorldStringRegistry.WriteString(writer, connection, id.index, name);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        name = NetworkWorldStringRegistry.ReadString(reader, id.index);
}
