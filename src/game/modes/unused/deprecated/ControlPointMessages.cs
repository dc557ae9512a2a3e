/*
 * Carries the steps of a capture to the handlers that ControlPoint.OnStart creates. Single events
 * go reliably and in sequence, while the frequent progress values may be lost.
 */
namespace Game.Deprecated;

/// <summary>
/// Needs no data, as ControlPoint.Begin resets everything to known values.
/// </summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointActivateMessage : EmptyMessage<ControlPointActivateMessage>;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointBeginCaptureMessage : TeamMessage<ControlPointBeginCaptureMessage>;

/// <summary>
/// Needs no data either: its handler sets progress to 1.
/// </summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointFinishCaptureMessage : EmptyMessage<ControlPointFinishCaptureMessage>;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class ControlPointDepletionMessage : ControlPointDropsMessage<ControlPointDepletionMessage>;

/// <summary>
/// Unreliable, as a later value replaces a lost one.
/// </summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, Unreliable)]
public sealed class ControlPointUpdateCaptureProgressMessage : NetworkWorldIdMessage<ControlPointUpdateCaptureProgressMessage>
{
    /// <summary>
    /// From 0 to 1, the range that the encoding below is given.
    /// </summary>
    public float normalizedCaptureProgress;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(normalizedCaptureProgress, maxValue: 1, ControlPoint.normalizedProgressBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        normalizedCaptureProgress = reader.ReadFloat(maxValue: 1, ControlPoint.normalizedProgressBits, readSign: false);
}
