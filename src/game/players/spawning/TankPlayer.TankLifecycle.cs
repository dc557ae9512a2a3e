using System.Numerics;
using BackendPlatform.Server;
using BackendPlatform.ServerModels;
using Game.TankPlayerComponents;

namespace Game;

public partial class TankPlayer
{
    private static readonly string[] _standardTanks = ["Tank_StandardHeal", "Tank_StandardSpeed", "Tank_StandardShield"];

    /// <summary>A random one of the tanks that every player owns.</summary>
    public static Settings.Tank GetRandomStandardTank() =>
        Settings.Tank.sortedTanks[_standardTanks[Random.Range(0, _standardTanks.Length)]];

    /// <summary>
    /// Spawns and removes the player's tank. It can spawn near the spectate target, after the respawn delay and where
    /// no obstacle is.
    /// </summary>
    private sealed class TankLifecycle(TankPlayer player)
    {
        private const string tankTemplatePath = "NetworkWorldObjects/PlayerTank";
        private const float spawnRadius = 2;

        // How far from the wanted place another one is looked for, and in which steps.
        private const float searchRadius = 7;
        private const float searchStep = 0.5f;
        private const int searchDirections = 16;

        private static readonly int _obstacleLayers = Layers.Mask(Layers.pit, Layers.block, Layers.lowBlock);
        private static readonly Collider[] _found = new Collider[1];

        private readonly Budget _playerDataRequests = new(perSecond: 0.5, maximum: 3);
        private bool _playerDataUpToDate;
        private bool _askingForPlayerData;
        private INetworkWorldConnectionVisibilityProvider? _tankVisibilityProvider;
        private NetworkTime _nextRespawnTime;

        public float timeUntilNextRespawn => Math.Max(_nextRespawnTime - NetworkTime.now, 0);

        /// <summary>The inventory has changed, so it is loaded again for the next tank.</summary>
        public void ForgetPlayerData() => _playerDataUpToDate = false;

        /// <param name="force">Skips the checks of position and respawn delay.</param>
        public bool SpawnTank(float x, float y, bool force)
        {
            if (player.id.localAuthority)
                return SpawnTankServer(new(x, y), force);
            if (!CheckTankSpawn(new(x, y), force))
                return false;
            var request = player._messages.spawnTank.QueueMessage();
            request.x = x;
            request.y = y;
            return true;
        }

        public bool MaySpawn(Vector2 place) => CheckTankSpawn(place, force: false);

        public Vector2? FindSpawnPlace(Vector2 wanted)
        {
            if (player.currentSpectateTarget?.transform is not { } watched)
                return null;
            var center = watched.position.AsVector2();
            var way = wanted - center;
            if (way.Length() > maxSpectateSpawnRadius)
                wanted = center + Maths.Normalize(way) * (maxSpectateSpawnRadius - searchStep);
            if (MaySpawn(wanted))
                return wanted;
            for (float distance = searchStep; distance <= searchRadius; distance += searchStep)
            for (int i = 0; i < searchDirections; i++)
            {
                var (y, x) = MathF.SinCos(i * MathF.Tau / searchDirections);
                var place = wanted + new Vector2(x, y) * distance;
                if (MaySpawn(place))
                    return place;
            }
            return null;
        }

        private bool CheckTankSpawn(Vector2 place, bool force) =>
            player.tankSettings != null
            && player.tank.isNullReference
            && (force || (IsValidSpawnLocation(place) && timeUntilNextRespawn <= 0));

        private bool IsValidSpawnLocation(Vector2 place)
        {
            if (!float.IsFinite(place.X) || !float.IsFinite(place.Y))
                return false;
            if (player.currentSpectateTarget is not { } target || target.transform == null || !target.IsValidSpawnPointForPlayer(player))
                return false;
            var center = target.transform.position;
            return Vector2.DistanceSquared(center.AsVector2(), place) <= maxSpectateSpawnRadius * maxSpectateSpawnRadius
                && Physics.OverlapCircle(place, spawnRadius, _obstacleLayers, _found) == 0;
        }

        private bool SpawnTankServer(Vector2 place, bool force)
        {
            if (_askingForPlayerData)
                return true; // an earlier request is still being processed
            if (!CheckTankSpawn(place, force))
            {
                SendTankSpawnFailedMessage(SpawnTankFailedReason.None);
                return false;
            }
            if (player.id.owner is not { userId: { Length: > 0 } userId } || _playerDataUpToDate || _playerDataRequests.Take(1) == 0)
            {
                CreateTankAtPosition(place);
                return true;
            }
            _askingForPlayerData = _playerDataUpToDate = true; // ForgetPlayerData may reset it before the answer arrives
            var world = NetworkWorld.instance;
            BackendServerAPI.GetPlayerCombinedInfo(
                userId,
                info =>
                {
                    _askingForPlayerData = false;
                    if (world == null || !player.isRegistered)
                        return; // the match has ended, or the player has left
                    RefreshPlayerData(info);
                    CreateTankAtPosition(place);
                }
            );
            return true;
        }

        /// <summary>If the request failed, the previous data is kept, and it is requested again for the next tank.</summary>
        private void RefreshPlayerData(GetPlayerCombinedInfoResult info)
        {
            if (info.error)
            {
                Log.Info("Couldn't Get Player Combined Info: " + player.userId);
                _playerDataUpToDate = false;
                return;
            }
            player._account.Refresh(info);
        }

        /// <summary>The player may have got a tank while the request was running.</summary>
        private void CreateTankAtPosition(Vector2 place)
        {
            if (!player.tank.isNullReference)
                return;
            player.tankSettings ??= GetRandomStandardTank();
            if (player.tankSettings is not { } settings || !MayUse(settings))
            {
                SendTankSpawnFailedMessage(SpawnTankFailedReason.TankNotOwned);
                return;
            }
            var template = Resources.Load<PlayerTank>(tankTemplatePath);
            if (NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(template, player.id.owner, new(place, 0)) is not { } tank)
            {
                Log.Error("No Tank Can Be Made For Player: " + player.name);
                SendTankSpawnFailedMessage(SpawnTankFailedReason.None);
                return;
            }
            tank.Spawn(new(player), player._account.GetUpgradeLevel(settings));
            SetStars(tank.level + 1);
            SetTank(new(tank));
            player._spectating.SetSpectateTarget(player);
        }

        /// <summary>Every player owns the standard tanks.</summary>
        private bool MayUse(Settings.Tank settings) => player._account.Owns(settings) || _standardTanks.Contains(settings.name);

        private void SendTankSpawnFailedMessage(SpawnTankFailedReason reason)
        {
            if (!player.id.localOwner)
                player._messages.spawnTankFailed.QueueMessage().reason = reason;
        }

        /// <summary>Sets the tank and shares its visibility: who sees the tank also sees its player.</summary>
        private void SetTank(PlayerTank.PlayerTankReference reference)
        {
            player.RemoveVisibilityProvider(_tankVisibilityProvider);
            if (reference.isNullReference)
                player._spectating.ClearSpectateTarget();
            player.tank = reference;
            _tankVisibilityProvider = reference.visibilityProvider;
            player.AddVisibilityProvider(_tankVisibilityProvider);
            player._messages.setTank.QueueMessage().tankReference = reference;
        }

        private void SetStars(int stars)
        {
            player.stars = stars;
            player._messages.setStars.QueueMessage().stars = stars;
            Events.Raise(player.onStarsChanged);
        }

        public static void OnTankLevelUpServer(PlayerTank tank)
        {
            if (GetTankPlayerForReference(tank.player.playerId) is not { } player)
                return;
            player._rewards.OnTankLeveledUp(tank.level);
            player._tankLifecycle.SetStars(tank.level + 1);
        }

        public static void OnTankDestroyedServer(PlayerTank tank, TankPlayerReference destroyer)
        {
            var victim = GetTankPlayerForReference(tank.player.playerId);
            var killer = GetTankPlayerForReference(destroyer.playerId);
            if (killer != victim)
                killer?._tankLifecycle.OnDestroyedPlayerTank(new(victim));
            victim?._tankLifecycle.OnTankDestroyedByPlayer(new(killer));
        }

        private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim)
        {
            player._messages.destroyedPlayerTank.QueueMessage().info = victim;
            Events.Raise(player.onDestroyedPlayerTank, victim);
        }

        private void OnTankDestroyedByPlayer(DestroyedPlayerTankInfo killer)
        {
            SetTank(PlayerTank.PlayerTankReference.nullReference);
            SetStars(0);
            player._spectating.RememberKiller(killer.player);
            player._messages.tankDestroyedByPlayer.QueueMessage().info = killer;
            OnTankLost(killer, lateness: 0);
        }

        /// <summary>Starts the respawn delay, on the server and on the owner's client.</summary>
        /// <param name="lateness">How many seconds ago the tank was destroyed.</param>
        public void OnTankLost(DestroyedPlayerTankInfo killer, float lateness)
        {
            _nextRespawnTime = NetworkTime.now + SkirmoraServerVars.vars.respawnDelay - lateness;
            Events.Raise(player.onTankDestroyedByPlayer, killer);
        }
    }
}
