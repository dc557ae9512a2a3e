namespace Game.TankComponents;

/// <summary>The authority's weapon state, which the owner reconciles its prediction with.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class WeaponStateMessage : NetworkWorldIdMessage<WeaponStateMessage>
{
    /// <summary>Set when the message is created. Provides the bit widths.</summary>
    public WeaponCollection weaponCollection = null!;
    public WeaponNetworkState state;
    public int weaponIndex;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        WeaponNetworkState.Serialize(writer, state);
        writer.Write(weaponIndex, weaponCollection.weaponIndexBits, writeSign: false);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        state = WeaponNetworkState.Deserialize(reader);
        weaponIndex = reader.ReadInt(weaponCollection.weaponIndexBits, readSign: false);
    }
}

/// <summary>A weapon fired. Sent to everyone but the owner, who predicts it.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_RemoteOwner, Unreliable)]
public sealed class WeaponFiredMessage : NetworkWorldIdMessage<WeaponFiredMessage>
{
    /// <summary>Set when the message is created. Provides the bit widths.</summary>
    public WeaponCollection weaponCollection = null!;
    public int weaponIndex;
    public int muzzleIndex;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(weaponIndex, weaponCollection.weaponIndexBits, writeSign: false);
        writer.Write(muzzleIndex, weaponCollection.GetMuzzleIndexBits(weaponIndex), writeSign: false);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        weaponIndex = reader.ReadInt(weaponCollection.weaponIndexBits, readSign: false);
        muzzleIndex = reader.ReadInt(weaponCollection.GetMuzzleIndexBits(weaponIndex), readSign: false);
    }
}
