/*
 * Carries control point events over the network: activation, the start and finish of a capture,
 * the drops left and the capture progress. Two of the messages have empty bodies, so their type
 * alone tells the receiver what happened. The others write bare values without a width or tag, so
 * WriteData and ReadData of a class must change together. Only the progress goes unreliably.
 */
namespace Game.Deprecated;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointActivateMessage : NetworkWorldIdMessage<ControlPointActivateMessage>
{
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointBeginCaptureMessage : NetworkWorldIdMessage<ControlPointBeginCaptureMessage>
{
    public TankPlayerTeam.TankPlayerTeamReference team;

    /// <summary>
    /// The layout of the reference is left to TankPlayerTeam, whose serialize and deserialize
    /// methods must match.
    /// </summary>
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        TankPlayerTeam.SerializeTankPlayerTeamReference(writer, team);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        team = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointFinishCaptureMessage : NetworkWorldIdMessage<ControlPointFinishCaptureMessage>
{
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointDepletionMessage : NetworkWorldIdMessage<ControlPointDepletionMessage>
{
    /// <summary>Known to both sides from the control point. It decides the width of the other field.</summary>
    internal int maxResourceDrops;
    /// <summary>
    /// From 0 to maxResourceDrops, as it is written unsigned in a width derived from that maximum:
    /// for 15, four bits hold 0 to 15.
    /// </summary>
    public int remainingResourceDrops;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(remainingResourceDrops, BitUtilities.GetBitsForValue(maxResourceDrops), writeSign: false);

    /// <summary>
    /// The maximum is not sent, so the receiver must set it before this runs. Another maximum can
    /// give another width and misread the bits.
    /// </summary>
    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        remainingResourceDrops = reader.ReadInt(BitUtilities.GetBitsForValue(maxResourceDrops), readSign: false);
}

[NetworkWorldObjectMessage(RemoteAuthority_All, Unreliable)]
public sealed class ControlPointUpdateCaptureProgressMessage : NetworkWorldIdMessage<ControlPointUpdateCaptureProgressMessage>
{
    /// <summary>
    /// A share from 0 to 1, written unsigned in a limited number of bits, so the value read can be
    /// slightly rounded. Each message holds the whole progress, not a change, so a lost one does
    /// not distort the next.
    /// </summary>
    public float normalizedCaptureProgress;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(normalizedCaptureProgress, maxValue: 1, ControlPoint.normalizedProgressBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        normalizedCaptureProgress = reader.ReadFloat(maxValue: 1, ControlPoint.normalizedProgressBits, readSign: false);
}
