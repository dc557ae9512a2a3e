namespace Game;

public partial class TankPlayer
{
    /// <summary>
    /// A reference to a player by index, for messages and events. It stays valid when the player leaves, and then
    /// resolves to null. The default value is the null reference.
    /// </summary>
    public readonly record struct TankPlayerReference
    {
        public static TankPlayerReference nullReference => default;

        private readonly int _number; // the player's id + 1, so that the default value is null

        public TankPlayerReference(int playerId) => _number = playerId + 1;

        public TankPlayerReference(TankPlayer? player)
            : this(player?.id.index ?? -1) { }

        /// <summary>The index of the player's object; -1 for the null reference.</summary>
        public int playerId => _number - 1;
        public bool isNullReference => playerId == -1;

        /// <summary>True for the null reference, and for a player who is not known on this peer.</summary>
        public bool isNull => player == null;

        public string? name => player?.name;
        public string? userId => player?.userId;
        public Settings.Tank? tankSettings => player?.tankSettings;
        public int stars => player?.stars ?? 0;
        public bool spottedEnemy => player?.spottedEnemy ?? false;
        public TankPlayerTeam.TankPlayerTeamReference team => player?.team ?? default;
        public PlayerTank.PlayerTankReference tank => player?.tank ?? default;
        public bool canBeSpectated => player?.canBeSpectated ?? false;
        public NetworkTransportConnection? owner => player?.id.owner;

        /// <summary>The objects of a player who has left belong to the server.</summary>
        public bool localOwner => player?.id.localOwner ?? NetworkTransportManager.isServer;

        private TankPlayer? player => GetTankPlayerForReference(playerId);

        /// <summary>Heals the player's tank with what was drained from an enemy, or every tank of the team by the full amount.</summary>
        public void GiveDrainedHealth(int health, bool healTeam)
        {
            if (!healTeam)
            {
                tank.GiveHealth(this, health, vampire: true);
                return;
            }
            var members = team.players;
            for (int i = 0; i < members.Count; i++)
                members[i].tank.GiveHealth(this, health, vampire: true);
        }

        public static bool operator ==(TankPlayerReference reference, TankPlayer? player) => reference == new TankPlayerReference(player);

        public static bool operator !=(TankPlayerReference reference, TankPlayer? player) => !(reference == player);

        public override int GetHashCode() => playerId;

        public override string ToString() => $"{playerId}: {name}";
    }

    public static void SerializeTankPlayerReference(BitWriter writer, TankPlayerReference reference) =>
        NetworkWorldId.SerializeIdIndex(writer, reference.playerId);

    public static TankPlayerReference DeserializeTankPlayerReference(BitReader reader) => new(NetworkWorldId.DeserializeIdIndex(reader));
}
