using Social;

namespace Game;

public partial class TankPlayerTeam
{
    /// <summary>
    /// A reference to a team by index, for messages and events. It stays valid when the team ends, and then resolves to
    /// null. The default value is the null reference.
    /// </summary>
    public readonly record struct TankPlayerTeamReference
    {
        public static TankPlayerTeamReference nullReference => default;

        private readonly int _number; // the team's id + 1, so that the default value is null

        public TankPlayerTeamReference(int teamId) => _number = teamId + 1;

        public TankPlayerTeamReference(TankPlayerTeam? team)
            : this(team?.id.index ?? -1) { }

        /// <summary>The index of the team's object; -1 for the null reference.</summary>
        public int teamId => _number - 1;
        public bool isNullReference => teamId == -1;

        /// <summary>True for the null reference, and for a team that is not known on this peer.</summary>
        public bool isNull => team == null;

        public string name => team?.name ?? "";
        public Sprite? icon => team?.icon;
        public TankPlayer.TankPlayerReference owner => team?.owner ?? default;
        public int playerCount => players.Count;
        public TankPlayerTeamPlayersList players => new(team);
        public bool full => team?.full ?? false;

        public bool ContainsPlayer(TankPlayer.TankPlayerReference player) => team?.ContainsPlayer(player) ?? false;

        /// <summary>How many of the members are friends of the local user.</summary>
        public int GetFriendsCount(SocialUserLocal user) => team?.GetFriendsCount(user) ?? 0;

        private TankPlayerTeam? team => GetTankPlayerTeamForReference(this);

        public static bool operator ==(TankPlayerTeamReference reference, TankPlayerTeam? team) =>
            reference == new TankPlayerTeamReference(team);

        public static bool operator !=(TankPlayerTeamReference reference, TankPlayerTeam? team) => !(reference == team);

        public override int GetHashCode() => teamId;

        public override string ToString() => $"{teamId}: {name}";
    }

    /// <summary>The members of a team, oldest first. An index out of range gives the null reference.</summary>
    public readonly struct TankPlayerTeamPlayersList(TankPlayerTeam? team)
    {
#pragma warning disable IDE1006 // named as on the lists of the base library
        public int Count => team?.players ?? 0;
#pragma warning restore IDE1006

        public TankPlayer.TankPlayerReference this[int index] => team?.GetPlayer(index) ?? default;
    }

    public static void SerializeTankPlayerTeamReference(BitWriter writer, TankPlayerTeamReference reference) =>
        NetworkWorldId.SerializeIdIndex(writer, reference.teamId);

    public static TankPlayerTeamReference DeserializeTankPlayerTeamReference(BitReader reader) =>
        new(NetworkWorldId.DeserializeIdIndex(reader));
}
