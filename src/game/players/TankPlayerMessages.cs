/*
 * Defines what a player's network messages carry and how it becomes bits. A sender fills the
 * public fields, WriteData packs them, and ReadData on the other side must take them back in the
 * same order and with the same widths. The attribute above each concrete class sets its direction:
 * LocalAuthority marks the requests, the RemoteAuthority variants mark the messages that carry
 * results and state. Where a request and its counterpart hold the same data, both derive from one
 * generic base, so their formats stay equal. Some messages also override the playback delay, which
 * decides when they take effect.
 */
namespace Game.TankPlayerComponents.Messages;

// Messages between players and the server. Requests are validated by the method that handles them.

/// <summary>A request without data. Its handler decides what it means.</summary>
[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class EmptyRequest : EmptyMessage<EmptyRequest>;

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class ChangeTankSettingsRequest : TankSettingsMessage<ChangeTankSettingsRequest>;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetTankSettings : TankSettingsMessage<SetTankSettings>;

/// <summary>
/// Shared by the request for new settings and the message that announces them, so a change to the
/// format here affects both directions. T is the concrete message itself, which keeps the two apart
/// as types although their data is the same.
/// </summary>
public abstract class TankSettingsMessage<T> : NetworkWorldIdMessage<T>
    where T : TankSettingsMessage<T>
{
    public Settings.Tank? settings;

    /// <summary>
    /// Null settings are passed on unchanged, so WriteTankSettings and ReadTankSettings decide
    /// together how null travels.
    /// </summary>
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        Settings.Tank.WriteTankSettings(writer, settings);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        settings = Settings.Tank.ReadTankSettings(reader);
}

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class TeamRequest : TeamMessage<TeamRequest>;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetTeam : TeamMessage<SetTeam>;

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class SpectatePlayerRequest : PlayerMessage<SpectatePlayerRequest>;

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class SpawnTankRequest : NetworkWorldIdMessage<SpawnTankRequest>
{
    public float x;
    public float y;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        // Two plain floats without names or tags: ReadData has to read x first, or the coordinates
        // would be swapped without an error.
        writer.Write(x);
        writer.Write(y);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        x = reader.ReadFloat();
        y = reader.ReadFloat();
    }
}

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class UseEmojiRequest : NetworkWorldIdMessage<UseEmojiRequest>
{
    public EmojiSettings? emoji;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        EmojiSettings.WriteEmojiSettings(writer, emoji);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        emoji = EmojiSettings.ReadEmojiSettings(reader);
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetTank : NetworkWorldIdMessage<SetTank>
{
    public PlayerTank.PlayerTankReference tankReference;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        PlayerTank.PlayerTankReference.SerializeTankReference(writer, tankReference);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        tankReference = PlayerTank.PlayerTankReference.DeserializeTankReference(reader);
}

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetStars : NetworkWorldIdMessage<SetStars>
{
    public int stars; // sent as 8 bits

    /// <summary>
    /// The cast keeps only the low 8 bits in C#'s default unchecked context, so 0 to 255 arrive
    /// intact, while 256 would arrive as 0 and 300 as 44.
    /// </summary>
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write((byte)stars);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        stars = reader.ReadByte();
}

/// <summary>Moves the owner's view to another target. It has the same playback delay as the target's own movement.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class SetSpectateTarget : NetworkWorldIdMessage<SetSpectateTarget>
{
    /// <summary>
    /// Seven bits distinguish at most 128 values, so the receiver gets a close approximation of the
    /// fraction, not the exact float.
    /// </summary>
    private const int normalizedDistanceBits = 7;

    /// <summary>The index of the target's object, which may come into view only after this message.</summary>
    public int targetIndex;

    /// <summary>The distance over which the view moves smoothly, as a fraction of the maximum; 0 when it jumps.</summary>
    public float normalizedDistance;

    /// <summary>
    /// Needs an existing NetworkWorld when the delay is queried, since instance is dereferenced
    /// without a null check.
    /// </summary>
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => NetworkWorld.instance!.clientPlaybackDelay;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        NetworkWorldId.SerializeIdIndex(writer, targetIndex);
        // The maximum of 1, the bit count and the missing sign must match the ReadFloat call
        // below. The value has to lie between 0 and 1 to fit this format.
        writer.Write(normalizedDistance, 1, normalizedDistanceBits, writeSign: false);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        targetIndex = NetworkWorldId.DeserializeIdIndex(reader);
        normalizedDistance = reader.ReadFloat(1, normalizedDistanceBits, readSign: false);
    }
}

[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class ClearSpectateTarget : EmptyMessage<ClearSpectateTarget>
{
    /// <summary>
    /// The same delay as in SetSpectateTarget. With a shorter one, a clear sent just after a set
    /// could take effect before it, and the view would then keep the old target.
    /// </summary>
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => NetworkWorld.instance!.clientPlaybackDelay;
}

/// <summary>The other player of a kill. Victim and killer each get one, with different handlers.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class DestroyedPlayerTank : NetworkWorldIdMessage<DestroyedPlayerTank>
{
    public DestroyedPlayerTankInfo info;

    /// <summary>
    /// The connection is handed on only when writing, so the written data can depend on the
    /// receiver. Whatever is written must still be readable without it.
    /// </summary>
    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        DestroyedPlayerTankInfo.WriteDestroyedPlayerTankInfo(writer, info, connection);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        info = DestroyedPlayerTankInfo.ReadDestroyedPlayerTankInfo(reader);
}

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class ChangeSpottedEnemyRequest : SpottedEnemyMessage<ChangeSpottedEnemyRequest>;

[NetworkWorldObjectMessage(RemoteAuthority_RemoteOwner, ReliableSequenced)]
public sealed class SetSpottedEnemy : SpottedEnemyMessage<SetSpottedEnemy>;

public abstract class SpottedEnemyMessage<T> : NetworkWorldIdMessage<T>
    where T : SpottedEnemyMessage<T>
{
    public bool spottedEnemy;

    /// <summary>
    /// Zero makes the flag take effect without waiting for playback, unlike the spectate messages,
    /// which wait for clientPlaybackDelay.
    /// </summary>
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write(spottedEnemy);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        spottedEnemy = reader.ReadBool();
}

[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class SpawnTankFailed : NetworkWorldIdMessage<SpawnTankFailed>
{
    /// <summary>
    /// Two unsigned bits hold the values 0 to 3. A reason numbered 4 or higher needs a larger count
    /// here, which changes writer and reader together.
    /// </summary>
    private const int reasonBits = 2;

    public SpawnTankFailedReason reason;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write((int)reason, reasonBits, writeSign: false);

    /// <summary>
    /// The cast accepts any number from 0 to 3, whether or not the enum defines a name for it.
    /// </summary>
    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        reason = (SpawnTankFailedReason)reader.ReadInt(reasonBits, readSign: false);
}

[NetworkWorldObjectMessage(LocalAuthority, ReliableSequenced)]
public sealed class ChangeTankUpgradeLevelRequest : NetworkWorldIdMessage<ChangeTankUpgradeLevelRequest>
{
    /// <summary>
    /// Derived from the highest level, so the width follows when that maximum changes. Both peers
    /// need the same maximum, or they would disagree on the length of the message.
    /// </summary>
    private static readonly int _upgradeLevelBits = BitUtilities.GetBitsForValue(TankPlayer.maxUpgradeLevel);

    public int upgradeLevel;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(upgradeLevel, _upgradeLevelBits, writeSign: false);

    /// <summary>
    /// The width limits the number only to a power of two, not to the maximum level: if the maximum
    /// were 5, three bits could still deliver 6 or 7.
    /// </summary>
    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        upgradeLevel = reader.ReadInt(_upgradeLevelBits, readSign: false);
}
