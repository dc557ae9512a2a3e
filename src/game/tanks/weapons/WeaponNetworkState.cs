namespace Game.TankComponents;

public enum WeaponState
{
    Ready,
    Firing,
    Reloading,
}

/// <summary>
/// The complete state of a weapon between two input steps. Times are whole milliseconds, so that prediction matches exactly.
/// </summary>
public struct WeaponNetworkState
{
    public const int stateBits = 2;
    public const int muzzleIndexBits = 2;

    public WeaponState state;

    /// <summary>Shots fired or charged since the last reload.</summary>
    public byte shotNumber;
    public ushort currentStateTimeMS;
    public ushort nextShotCooldownMS;

    /// <summary>Time until the next shot is loaded, for weapons that reload shot by shot.</summary>
    public ushort nextReloadCooldownMS;

    /// <summary>Index of the muzzle that fires next.</summary>
    public byte muzzleIndex;

    public readonly float currentStateTime => currentStateTimeMS * 0.001f;
    public readonly float nextShotCooldown => nextShotCooldownMS * 0.001f;
    public readonly float nextReloadCooldown => nextReloadCooldownMS * 0.001f;

    public void Advance(int milliseconds)
    {
        currentStateTimeMS = (ushort)Math.Min(currentStateTimeMS + milliseconds, ushort.MaxValue);
        nextShotCooldownMS = (ushort)Math.Max(nextShotCooldownMS - milliseconds, 0);
        nextReloadCooldownMS = (ushort)Math.Max(nextReloadCooldownMS - milliseconds, 0);
    }

    public static void Serialize(BitWriter writer, WeaponNetworkState state)
    {
        writer.Write((int)state.state, stateBits, writeSign: false);
        writer.Write(state.shotNumber);
        writer.Write(state.currentStateTimeMS);
        writer.Write(state.nextShotCooldownMS);
        writer.Write(state.nextReloadCooldownMS);
        writer.Write(state.muzzleIndex, muzzleIndexBits);
    }

    public static WeaponNetworkState Deserialize(BitReader reader) =>
        new()
        {
            state = (WeaponState)reader.ReadInt(stateBits, readSign: false),
            shotNumber = reader.ReadByte(),
            currentStateTimeMS = reader.ReadUShort(),
            nextShotCooldownMS = reader.ReadUShort(),
            nextReloadCooldownMS = reader.ReadUShort(),
            muzzleIndex = reader.ReadByte(muzzleIndexBits),
        };
}
