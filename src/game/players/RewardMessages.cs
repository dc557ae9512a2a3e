/*
 * Defines the messages that tell a player's owner about chests, engrams and stars won in the
 * match. `DropMessage` writes the part that chests and engrams share, and `ChestDropped` appends
 * its own fields after it. Each `ReadData` must read the same fields with the same widths and in
 * the same order as its `WriteData`, or everything after the mismatch is misread.
 */
using Game.Drops;

namespace Game.TankPlayerComponents.Messages;

// The rewards that players win during the match.

/// <summary>A reward that drops from whatever the player hit.</summary>
public abstract class DropMessage<T, TDrop> : NetworkWorldIdMessage<T>
    where T : DropMessage<T, TDrop>
    where TDrop : Drop<TDrop>
{
    /// <summary>
    /// Must be set before sending, as `WriteData` passes it on without a null check.
    /// </summary>
    public TDrop? drop;
    public TankTier tier;
    public float x;
    public float y;

    /// <summary>
    /// Adds no playback delay, so the reward need not wait for the interpolated world to catch up.
    /// </summary>
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        Drop<TDrop>.Write(writer, drop!, tier);
        writer.Write(x);
        writer.Write(y);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        drop = Drop<TDrop>.Read(reader, out tier);
        x = reader.ReadFloat();
        y = reader.ReadFloat();
    }
}

[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class ChestDropped : DropMessage<ChestDropped, Chest>
{
    /// <summary>
    /// Two bits remain for the value, so 3 is the highest slot index that fits.
    /// </summary>
    private const int slotBits = 3; // including the sign

    public int slotIndex;
    public bool locked;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        base.WriteData(writer, connection);
        writer.Write(slotIndex, slotBits);
        writer.Write(locked);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        // The base part comes first because it was written first.
        base.ReadData(reader, connection, messageDelay);
        slotIndex = reader.ReadInt(slotBits);
        locked = reader.ReadBool();
    }
}

[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class EngramDropped : DropMessage<EngramDropped, Engram>;

/// <summary>The player's new number of stars towards the star chest.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class StarEarned : NetworkWorldIdMessage<StarEarned>
{
    /// <summary>
    /// Unsigned, so the count must stay within 0 to 65535.
    /// </summary>
    private const int starBits = 16;

    public int stars;

    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(stars, starBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        stars = reader.ReadInt(starBits, readSign: false);
}
