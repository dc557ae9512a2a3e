namespace Game;

/// <summary>A control point was activated, or deactivated: each has its own handler.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointChangeActiveMessage : EmptyMessage<ControlPointChangeActiveMessage>;

/// <summary>A control point has spilled resources.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointUpdateResourcesMessage : ControlPointDropsMessage<ControlPointUpdateResourcesMessage>;

/// <summary>How many drops a control point has left.</summary>
public abstract class ControlPointDropsMessage<T> : NetworkWorldIdMessage<T>
    where T : ControlPointDropsMessage<T>
{
    /// <summary>Known to both sides from the control point. It decides the width of the other field.</summary>
    internal int maxResourceDrops;
    public int remainingResourceDrops;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(remainingResourceDrops, BitUtilities.GetBitsForValue(maxResourceDrops), writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        remainingResourceDrops = reader.ReadInt(BitUtilities.GetBitsForValue(maxResourceDrops), readSign: false);
}
