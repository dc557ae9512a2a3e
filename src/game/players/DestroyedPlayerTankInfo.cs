namespace Game;

/// <summary>
/// The other player of a kill: the victim or the killer. The name is included because the receiver may not see that
/// player.
/// </summary>
public readonly record struct DestroyedPlayerTankInfo(TankPlayer.TankPlayerReference player, string name)
{
    public DestroyedPlayerTankInfo(TankPlayer? player)
        : this(new TankPlayer.TankPlayerReference(player), player?.name ?? "") { }

    /// <summary>The name uses the same registry entry as the player's own name, so it usually costs one bit.</summary>
    public static void WriteDestroyedPlayerTankInfo(BitWriter writer, DestroyedPlayerTankInfo info, NetworkTransportConnection connection)
    {
        TankPlayer.SerializeTankPlayerReference(writer, info.player);
        if (!info.player.isNullReference)
            NetworkWorldStringRegistry.WriteString(writer, connection, info.player.playerId, info.name);
    }

    public static DestroyedPlayerTankInfo ReadDestroyedPlayerTankInfo(BitReader reader)
    {
        var player = TankPlayer.DeserializeTankPlayerReference(reader);
        return new(player, player.isNullReference ? "" : NetworkWorldStringRegistry.ReadString(reader, player.playerId) ?? "");
    }
}
