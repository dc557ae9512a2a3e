namespace Game;

public partial class TankPlayerTeam
{
    /// <summary>
    /// Names a team in messages and events. It may be kept when the team has ended, and then finds nothing. Unset it names none.
    /// </summary>
    public readonly record struct TankPlayerTeamReference
    {
        public static TankPlayerTeamReference nullReference => default;

        private readonly int _number; // one more than the id

        public TankPlayerTeamReference(int teamId) => _number = teamId + 1;

        public TankPlayerTeamReference(TankPlayerTeam? team)
            : this(team?.id.index ?? -1) { }

        /// <summary>The number of the team's object; -1 for none.</summary>
        public int teamId => _number - 1;
        public bool isNullReference => teamId == -1;

        /// <summary>It names no team that is known here.</summary>
        public bool isNull => team == null;

        public string name => team?.name ?? "";
        public Sprite? icon => team?.icon;
        public TankPlayer.TankPlayerReference owner => team?.owner ?? default;
        public int playerCount => players.Count;
        public TankPlayerTeamPlayersList players => new(team);
        public bool full => team?.full ?? false;

        public bool ContainsPlayer(TankPlayer.TankPlayerReference player) => team?.ContainsPlayer(player) ?? false;

        private TankPlayerTeam? team => GetTankPlayerTeamForReference(this);

        public static bool operator ==(TankPlayerTeamReference reference, TankPlayerTeam? team) =>
            reference == new TankPlayerTeamReference(team);

        public static bool operator !=(TankPlayerTeamReference reference, TankPlayerTeam? team) => !(reference == team);

        public override int GetHashCode() => teamId;

        public override string ToString() => $"{teamId}: {name}";
    }

    /// <summary>The members of a team, oldest first. Outside of the list stands nobody.</summary>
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
