namespace Game;

/// <summary>A destructible object was hit.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class DestructibleStaticObjectDamageMessage : NetworkWorldIdMessage<DestructibleStaticObjectDamageMessage>
{
    /// <summary>Width of the health. Both sides know it from the object.</summary>
    internal int healthBits;
    public TankPlayer.TankPlayerReference player;
    public int health;

    /// <summary>The attacker's client has already shown the hit.</summary>
    public bool predicted;

    /// <summary>Handled at once: the object itself waits until the result is due.</summary>
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
    {
        TankPlayer.SerializeTankPlayerReference(writer, player);
        writer.Write(health, healthBits, writeSign: false);
        writer.Write(predicted);
    }

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
    {
        player = TankPlayer.DeserializeTankPlayerReference(reader);
        health = reader.ReadInt(healthBits, readSign: false);
        predicted = reader.ReadBool();
    }
}

/// <summary>A destroyed object is about to be whole again.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class DestructibleStaticObjectResetMessage : EmptyMessage<DestructibleStaticObjectResetMessage>;
