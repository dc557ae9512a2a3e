/*
 * Matches spawn points that ask for a computer player with computer players that have no tank. A
 * request is served at once from the known controllers, or the point is queued and, on a host, a
 * new player is created; OnAIControllerAdded then hands that player to a queued point. Teammate
 * and Enemy points depend on the user's team, so they wait until OnControllerAdded has recorded a
 * local user. The constructor subscribes to static events, so End has to be called before the
 * object is dropped.
 */
using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game;

public partial class AISpawnPoint
{
    /// <summary>Brings computer players without a tank and waiting spawn points together.</summary>
    private sealed class Statics
    {
        /// <summary>
        /// The first controller added while there is none; later ones are ignored until it is
        /// removed.
        /// </summary>
        public TankPlayerController? localUserController { get; private set; }

        /// <summary>
        /// Holds busy controllers too; a controller counts as idle while its player has no tank.
        /// </summary>
        private readonly List<TankPlayerControllerAI> _aiControllers = [];
        private readonly List<AISpawnPoint> _pendingSpawnPoints = [];

        /// <summary>
        /// A null reference while there is no local user, which callers test with isNullReference.
        /// </summary>
        private Team userTeam => localUserController?.player.team ?? default;

        public Statics()
        {
            TankPlayerController.onControllerAdded += OnControllerAdded;
            TankPlayerController.onControllerRemoved += OnControllerRemoved;
            TankPlayerController.onAIControllerAdded += OnAIControllerAdded;
            TankPlayerController.onAIControllerRemoved += OnAIControllerRemoved;
        }

        public void End()
        {
            TankPlayerController.onControllerAdded -= OnControllerAdded;
            TankPlayerController.onControllerRemoved -= OnControllerRemoved;
            TankPlayerController.onAIControllerAdded -= OnAIControllerAdded;
            TankPlayerController.onAIControllerRemoved -= OnAIControllerRemoved;
        }

        public void AssignAIControllerToSpawnPoint(AISpawnPoint point)
        {
            Team known = userTeam;
            // No player is requested yet, since nobody can tell a teammate from an enemy;
            // OnControllerAdded takes up the point later.
            if (known.isNullReference && point.team != AISpawnPointTeam.Random)
                _pendingSpawnPoints.Add(point);
            else if (FindControllerForSpawnPoint(known, point) is { } idle)
                point.AssignController(idle);
            else
            {
                // Queued before the request, because the new player may register during the call
                // and OnAIControllerAdded must then find the point.
                _pendingSpawnPoints.Add(point);
                RequestAIController();
            }
        }

        private TankPlayerControllerAI? FindControllerForSpawnPoint(Team known, AISpawnPoint point)
        {
            foreach (var idle in _aiControllers)
            {
                // A player in the user's team cannot serve an Enemy point, and one outside it
                // cannot serve a Teammate point. Random points accept both. Teams are not changed
                // here.
                var unsuitable = idle.player.team == known ? AISpawnPointTeam.Enemy : AISpawnPointTeam.Teammate;
                if (idle.player.tank.isNullReference && point.team != unsuitable)
                    return idle;
            }
            return null;
        }

        /// <summary>Only on a host: on a dedicated server, the first player without a connection would pass for the user.</summary>
        private static void RequestAIController()
        {
            if (NetworkTransportManager.state == NetworkTransportManagerState.Host)
                TankPlayer.CreateLocalPlayer();
        }

        // These do nothing: each kind of spawn point gives its computer player a target or an area when it is assigned.

        public static void SetControllerTarget(AISpawnPoint point) { }

        public static void SetControllerArea(AISpawnPointArea area) { }

        private void OnControllerAdded(TankPlayerController added)
        {
            if (localUserController != null)
                return;
            // Must be set before the loop, which reads the user's team through it.
            localUserController = added;
            for (int i = 0; i < _pendingSpawnPoints.Count; i++)
            {
                int waiting = _pendingSpawnPoints.Count;
                // Random points are skipped because they made their own request when they were
                // queued. In the queue Random, Enemy, Teammate, serving Enemy moves Teammate to
                // index 1, so the search restarts at 0 and does not miss it. Each restart follows
                // a removal, so the loop ends.
                if (_pendingSpawnPoints[i].team != AISpawnPointTeam.Random)
                    ServePendingSpawnPoint(i);
                if (_pendingSpawnPoints.Count < waiting)
                    i = -1; // a new computer player serves the first point that it can, which may be another one
            }
        }

        private void ServePendingSpawnPoint(int index)
        {
            AISpawnPoint point = _pendingSpawnPoints[index];
            if (FindControllerForSpawnPoint(userTeam, point) is not { } idle)
            {
                // The point stays in the queue, and the new player may serve an earlier one
                // instead.
                RequestAIController();
                return;
            }
            // Removed before the assignment, while the index is still valid.
            _pendingSpawnPoints.RemoveAt(index);
            point.AssignController(idle);
        }

        private void OnControllerRemoved(TankPlayerController removed)
        {
            if (removed == localUserController)
                localUserController = null;
        }

        private void OnAIControllerAdded(TankPlayerController added)
        {
            if (added is not TankPlayerControllerAI ai)
                return;
            _aiControllers.Add(ai);
            Team known = userTeam;
            // With a known user team this is the oldest point of any kind, otherwise the oldest
            // Random one: for Enemy, Random it gives 0 with a user and 1 without.
            int first = _pendingSpawnPoints.FindIndex(point => !known.isNullReference || point.team == AISpawnPointTeam.Random);
            if (first < 0)
                return;
            AISpawnPoint served = _pendingSpawnPoints[first];
            _pendingSpawnPoints.RemoveAt(first);
            // The team is settled before AssignController spawns the tank. If joining fails, the
            // point has already left the queue and the player stays idle for a later request.
            if (JoinTeam(ai.player, served.team, known))
                served.AssignController(ai);
        }

        private void OnAIControllerRemoved(TankPlayerController removed) => _aiControllers.RemoveAll(known => known == removed);

        /// <summary>Returns false when the user's team has no room.</summary>
        private static bool JoinTeam(TankPlayer player, AISpawnPointTeam team, Team userTeam)
        {
            // A player already in the right team, or serving a Random point, changes nothing and
            // succeeds, even if that team is full.
            if (team == AISpawnPointTeam.Teammate && player.team != userTeam)
            {
                if (userTeam.full)
                {
                    Log.Info("Trying to add AI to full player team");
                    return false;
                }
                player.JoinTeam(userTeam);
            }
            else if (team == AISpawnPointTeam.Enemy && player.team == userTeam)
                JoinEnemies(player, userTeam);
            return true;
        }

        private static void JoinEnemies(TankPlayer player, Team userTeam)
        {
            // Takes the first other team with room, in list order; a new team is created only when
            // there is none.
            for (int i = 0; i < TankPlayerTeam.teamsListCount; i++)
            {
                Team other = TankPlayerTeam.GetTeamsListItem(i);
                if (other == userTeam || other.full)
                    continue;
                player.JoinTeam(other);
                return;
            }
            player.CreateTeam();
        }
    }
}
