using Game.TankPlayerTeamComponents.Messages;

namespace Game;

public partial class TankPlayerTeam
{
    /// <summary>Raised when the list of all teams changes. A client's list is only up to date while it is open.</summary>
    public static event Action? onTeamsListChanged;

    private static readonly List<TankPlayerTeamReference> _teams = [];

    public static int teamsListCount => _teams.Count;
    public static bool teamsListFull => _teams.Count >= maxTeams;

    public static TankPlayerTeamReference GetTeamsListItem(int index) => _teams[index];

    /// <summary>Makes every team of the match visible to the players who are choosing one.</summary>
    public sealed class TankPlayerTeamList
        : NetworkWorldConnectionVisibleObject<TankPlayerTeamList>,
            INetworkWorldConnectionVisibilityProvider
    {
        internal static TankPlayerTeamList? serverInstance { get; private set; }

        private readonly NetworkWorldIdMessageHandlerDelayed<Team> _addTeamMessage;
        private readonly NetworkWorldIdMessageHandlerDelayed<Team> _removeTeamMessage;

        public TankPlayerTeamList()
        {
            _addTeamMessage = new(id, static (message, _) => AddTeamToList(message.team));
            _removeTeamMessage = new(id, static (message, _) => RemoveTeamFromList(message.team));
            AddVisibilityProvider(TankPlayer.teamListVisibilityProvider);
        }

        internal static void CreateTeamList()
        {
            InitializeStaticVariables();
            serverInstance = CreateItem(connection: null);
        }

        internal static void DestroyTeamList()
        {
            DestroyStaticVariables();
            _teams.Clear();
            serverInstance = null;
        }

        /// <summary>Lets the teams share this list's visibility.</summary>
        public bool IsConnectionVisible(NetworkTransportConnection connection) => IsVisibleToConnection(connection);

        public void AddTeam(TankPlayerTeam team)
        {
            team.AddVisibilityProvider(this);
            AddTeamToList(new(team));
            _addTeamMessage.QueueMessage().team = new(team);
        }

        public void RemoveTeam(TankPlayerTeam team)
        {
            team.RemoveVisibilityProvider(this);
            RemoveTeamFromList(new(team));
            _removeTeamMessage.QueueMessage().team = new(team);
        }

        /// <summary>
        /// Ignores a team that the list already has: one created in the frame in which the list comes into view is also
        /// part of its initial state.
        /// </summary>
        private static void AddTeamToList(TankPlayerTeamReference team)
        {
            if (_teams.Contains(team))
                return;
            _teams.Add(team);
            Events.Raise(onTeamsListChanged);
        }

        private static void RemoveTeamFromList(TankPlayerTeamReference team)
        {
            _teams.Remove(team);
            Events.Raise(onTeamsListChanged);
        }

        public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
        {
            writer.Write(_teams.Count, BitUtilities.GetBitsForValue(maxTeams), writeSign: false);
            foreach (var team in _teams)
                SerializeTankPlayerTeamReference(writer, team);
        }

        public override void DeserializeNetworkState(BitReader reader, float messageDelay)
        {
            _teams.Clear();
            for (var left = reader.ReadInt(BitUtilities.GetBitsForValue(maxTeams), readSign: false); left > 0; left--)
                _teams.Add(DeserializeTankPlayerTeamReference(reader));
            Events.Raise(onTeamsListChanged);
        }
    }
}
