using System.Numerics;

namespace Game.ObjectiveIndicatorComponents.Messages;

/// <summary>The tank has moved. Only the step from the last position travels, rounded.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class UpdatePlayerPosition : NetworkWorldIdMessage<UpdatePlayerPosition>
{
    private const float longestStep = 2;
    private const int stepBits = 8;

    /// <summary>Set by the message handler, because a receiver adds the step to the marker's last position.</summary>
    public TankObjectiveIndicator indicator = null!;
    public Vector2 lastSyncedPosition;
    public Vector2 position;

    /// <summary>The step as receivers read it. A longer one is cut off, for the next message to catch up.</summary>
    public static Vector2 Round(Vector2 step) => new(Round(step.X), Round(step.Y));

    private static float Round(float step)
    {
        uint steps = BitPacker.GetUIntForFloat(Math.Clamp(step, -longestStep, longestStep), longestStep, stepBits - 1);
        return MathF.CopySign(BitPacker.GetFloatForUInt(steps, stepBits - 1, longestStep), step);
    }

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(position.X - lastSyncedPosition.X, longestStep, stepBits);
        writer.Write(position.Y - lastSyncedPosition.Y, longestStep, stepBits);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        lastSyncedPosition = indicator.lastSyncedPosition;
        position.X = lastSyncedPosition.X + reader.ReadFloat(longestStep, stepBits);
        position.Y = lastSyncedPosition.Y + reader.ReadFloat(longestStep, stepBits);
        indicator.lastSyncedPosition = position;
    }
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class UpdateTankHealth : NetworkWorldIdMessage<UpdateTankHealth>
{
    public float normalizedHealth;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(normalizedHealth, maxValue: 1, TankObjectiveIndicator.normalizedTankHealthBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        normalizedHealth = reader.ReadFloat(maxValue: 1, TankObjectiveIndicator.normalizedTankHealthBits, readSign: false);
}

/// <summary>The tank has collected resources. One that is lost is only a flash less.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, Unreliable)]
public sealed class CollectResources : EmptyMessage<CollectResources>;
