namespace Utilities.Networking;

/// <summary>A message about one object whose arrival says all.</summary>
public abstract class EmptyMessage<T> : NetworkWorldIdMessage<T>
    where T : EmptyMessage<T>
{
    protected sealed override void WriteData(BitWriter writer, NetworkTransportConnection connection) { }

    protected sealed override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
}
