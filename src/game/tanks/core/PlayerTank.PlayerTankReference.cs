using System.Numerics;

namespace Game;

public sealed partial class PlayerTank
{
    /// <summary>
    /// Names a player's tank in messages and elsewhere. It may be kept when the tank is gone, and then does nothing. Unset it names none.
    /// </summary>
    public readonly record struct PlayerTankReference
    {
        public static PlayerTankReference nullReference => default;

        private readonly int _number; // one more than the id

        public PlayerTankReference(int tankId) => _number = tankId + 1;

        public PlayerTankReference(PlayerTank? tank)
            : this(tank == null ? -1 : tank.id.index) { }

        /// <summary>The number of the tank's object; -1 for none.</summary>
        public int tankId => _number - 1;
        public bool isNullReference => tankId == -1;

        /// <summary>It names no tank that is alive here.</summary>
        public bool isNull => tank == null;

        public NetworkWorldId? id => tank?.id;
        public Transform? transform => tank?.transform;
        public CircleCollider? localCollider => tank?.localCollider;
        public CircleCollider? remoteCollider => tank?.remoteCollider;
        public TankPlayer.TankPlayerReference player => tank?.player ?? default;
        public INetworkWorldConnectionVisibilityProvider? visibilityProvider => tank;
        public Vector2 velocity => tank?.velocity ?? default;
        public int level => tank?.level ?? -1;
        public int upgradeLevel => tank?.upgradeLevel ?? -1;

        private PlayerTank? tank => GetTankForReference(tankId);

        public void Damage(TankPlayer.TankPlayerReference player, int amount) => tank?.Damage(player, amount, predicted: true);

        public void CollectHealthPickup(float healthAmount) => tank?.CollectHealthPickup(healthAmount);

        public void GiveHealth(TankPlayer.TankPlayerReference player, int healthAmount, bool vampire) =>
            tank?.GiveHealth(player, healthAmount, vampire);

        public void GiveShield(TankPlayer.TankPlayerReference player, int shieldAmount) => tank?.GiveOvershield(player, shieldAmount);

        public void SelfDestruct() => tank?.SelfDestruct();

        public TankBuffManager.ActiveTankBuff AddBuff(TankBuff buff) => tank?.AddBuff(buff) ?? default;

        public void RemoveBuff(TankBuffManager.ActiveTankBuff activeBuff) => tank?.RemoveBuff(activeBuff);

        public void UseEmoji(EmojiSettings emoji) => tank?.UseEmoji(emoji);

        public void SetTankInvisible(bool invisible)
        {
            if (tank is { } live)
                live.invisible = invisible;
        }

        public static bool operator ==(PlayerTankReference reference, PlayerTank? tank) => reference == new PlayerTankReference(tank);

        public static bool operator !=(PlayerTankReference reference, PlayerTank? tank) => !(reference == tank);

        public override int GetHashCode() => tankId;

        public static void SerializeTankReference(BitWriter writer, PlayerTankReference reference) =>
            NetworkWorldId.SerializeIdIndex(writer, reference.tankId);

        public static PlayerTankReference DeserializeTankReference(BitReader reader) => new(NetworkWorldId.DeserializeIdIndex(reader));
    }
}
