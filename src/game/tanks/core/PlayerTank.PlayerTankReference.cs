/*
 * Stands for a player's tank by its id alone and looks the tank up again on each access, through
 * GetTankForReference. Members read from a missing tank give a fallback such as null, default or
 * -1, and actions on it do nothing, so callers need no check of their own. If another tank
 * registers under the same id, the reference resolves to that one.
 */
using System.Numerics;

namespace Game;

public sealed partial class PlayerTank
{
    /// <summary>
    /// A reference to a player's tank that can be sent over the network. It may outlive the tank, and then resolves to null. The
    /// default value is the null reference.
    /// </summary>
    public readonly record struct PlayerTankReference
    {
        public static PlayerTankReference nullReference => default;

        /// <summary>
        /// Tank 0 is stored as 1, and the id -1 as 0, which equals default.
        /// </summary>
        private readonly int _number; // id + 1, so that default means null

        public PlayerTankReference(int tankId) => _number = tankId + 1;

        public PlayerTankReference(PlayerTank? tank)
            : this(tank == null ? -1 : tank.id.index) { }

        /// <summary>The network id of the tank, or -1 for the null reference.</summary>
        public int tankId => _number - 1;
        /// <summary>
        /// Tells only whether an id was given: for a tank that has been removed this stays false,
        /// while isNull is true.
        /// </summary>
        public bool isNullReference => tankId == -1;

        /// <summary>True if no such tank exists on this peer.</summary>
        public bool isNull => tank == null;

        public NetworkWorldId? id => tank?.id;
        public Transform? transform => tank?.transform;
        public CircleCollider? localCollider => tank?.localCollider;
        public CircleCollider? remoteCollider => tank?.remoteCollider;
        public TankPlayer.TankPlayerReference player => tank?.player ?? default;
        public INetworkWorldConnectionVisibilityProvider? visibilityProvider => tank;
        public Vector2 velocity => tank?.velocity ?? default;
        /// <summary>
        /// Levels count from 0, so -1 can only mean that the tank is missing.
        /// </summary>
        public int level => tank?.level ?? -1;
        public int upgradeLevel => tank?.upgradeLevel ?? -1;

        /// <summary>
        /// Null on the server until Spawn has registered the tank, and on each peer once
        /// OnDeactivate has taken it out.
        /// </summary>
        private PlayerTank? tank => GetTankForReference(tankId);

        public void Damage(TankPlayer.TankPlayerReference player, int amount) => tank?.Damage(player, amount, predicted: true);

        public void GiveResources(int resources) => tank?.GiveResources(resources);

        public void CollectHealthPickup(float healthAmount) => tank?.CollectHealthPickup(healthAmount);

        public void GiveHealth(TankPlayer.TankPlayerReference player, int healthAmount, bool vampire) =>
            tank?.GiveHealth(player, healthAmount, vampire);

        public void GiveShield(TankPlayer.TankPlayerReference player, int shieldAmount) => tank?.GiveOvershield(player, shieldAmount);

        public void SelfDestruct() => tank?.SelfDestruct();

        /// <summary>
        /// Without a tank the result is a default ActiveTankBuff, not an error.
        /// </summary>
        public TankBuffManager.ActiveTankBuff AddBuff(TankBuff buff) => tank?.AddBuff(buff) ?? default;

        public void RemoveBuff(TankBuffManager.ActiveTankBuff activeBuff) => tank?.RemoveBuff(activeBuff);

        public void UseEmoji(EmojiSettings emoji) => tank?.UseEmoji(emoji);

        public void SetTankInvisible(bool invisible)
        {
            if (tank is { } live)
                live.invisible = invisible;
        }

        /// <summary>
        /// Compares ids, not objects. A null tank equals only the null reference, not one whose
        /// tank is gone.
        /// </summary>
        public static bool operator ==(PlayerTankReference reference, PlayerTank? tank) => reference == new PlayerTankReference(tank);

        public static bool operator !=(PlayerTankReference reference, PlayerTank? tank) => !(reference == tank);

        /// <summary>
        /// Agrees with equality, because the id comes from the only field.
        /// </summary>
        public override int GetHashCode() => tankId;

        /// <summary>
        /// The null reference is passed on as -1, and reading -1 back gives the null reference
        /// again.
        /// </summary>
        public static void SerializeTankReference(BitWriter writer, PlayerTankReference reference) =>
            NetworkWorldId.SerializeIdIndex(writer, reference.tankId);

        public static PlayerTankReference DeserializeTankReference(BitReader reader) => new(NetworkWorldId.DeserializeIdIndex(reader));
    }
}
