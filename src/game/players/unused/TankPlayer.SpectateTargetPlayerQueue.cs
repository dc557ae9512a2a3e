namespace Game;

public partial class TankPlayer
{
    /// <summary>Players to watch, in the order in which they were added.</summary>
    public sealed class SpectateTargetPlayerQueue
    {
        public IReadOnlyList<TankPlayer> players => _players;

        private readonly List<TankPlayer> _players = [];

        /// <summary>Ignores a player who is already in the queue.</summary>
        public void AddPlayer(TankPlayer player)
        {
            if (!_players.Contains(player))
                _players.Add(player);
        }

        public void RemovePlayer(TankPlayer player) => _players.Remove(player);
    }
}
