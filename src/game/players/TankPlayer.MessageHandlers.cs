/*
 * Binds each message about a player to the code that runs when it is received. A handler is
 * registered with the player's `NetworkWorldId`, which files it by recipient type, and its
 * callback captures the player and forwards the content to the player or one of its components.
 * The same fields exist on server and clients, so a handler serves one side for sending and the
 * other for receiving. Delayed handlers wait on a client until their message is due, while the
 * server replays requests without waiting. The second callback argument is the lateness, which
 * nearly all handlers ignore.
 */
using Game.TankPlayerComponents.Messages;

namespace Game;

public partial class TankPlayer
{
    /// <summary>
    /// All messages about a player and how the receiver handles them. The order of the handlers is their order on the
    /// wire, so add new ones at the end.
    /// </summary>
    private sealed class MessageHandlers(TankPlayer player)
    {
        // Requests from the owner to the server.
        public readonly NetworkWorldIdMessageHandlerDelayed<ChangeTankSettingsRequest> changeTankSettings = new(
            player.id,
            (request, _) => player.tankSettings = request.settings
        );
        /// <summary>
        /// `EmptyRequest` has several handlers here, so it is the handler, not the message type,
        /// that tells these requests apart.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> createTeam = new(
            player.id,
            (_, _) => player._membership.OnCreateTeamRequested()
        );
        /// <summary>
        /// Only forwards the team to `_membership`; unlike `setTeam`, it does not set the player's
        /// team itself.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<TeamRequest> joinTeam = new(
            player.id,
            (request, _) => player._membership.OnJoinTeamRequested(request.team)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> leaveTeam = new(
            player.id,
            (_, _) => player._membership.OnLeaveTeamRequested()
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<SpectatePlayerRequest> spectatePlayer = new(
            player.id,
            (request, _) => player.SpectatePlayer(request.player)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> spectateSpawnPoint = new(
            player.id,
            (_, _) => player.SpectateRandomSpawnPoint()
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> spectateBestTarget = new(
            player.id,
            (_, _) => player.SpectateBestTarget()
        );
        /// <summary>
        /// The position comes from the request. A refusal has its own message to the owner,
        /// `spawnTankFailed`.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<SpawnTankRequest> spawnTank = new(
            player.id,
            (request, _) => player.SpawnTank(request.x, request.y)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> selfDestructTank = new(
            player.id,
            (_, _) => player.SelfDestructTank()
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> startViewingTeamsList = new(
            player.id,
            (_, _) => player.StartViewingTeamsList()
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> stopViewingTeamsList = new(
            player.id,
            (_, _) => player.StopViewingTeamsList()
        );
        /// <summary>
        /// Start and stop both name the team, so a stop ends the viewing of that team and not
        /// simply of the latest one.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<TeamRequest> startViewingTeam = new(
            player.id,
            (request, _) => player.StartViewingTeam(request.team)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<TeamRequest> stopViewingTeam = new(
            player.id,
            (request, _) => player.StopViewingTeam(request.team)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<UseEmojiRequest> useEmoji = new(
            player.id,
            (request, _) => player.UseEmoji(request.emoji)
        );
        /// <summary>
        /// Has no callback, so its arrival runs no code of the player. It still takes a place in
        /// the wire order and cannot be dropped on one side only.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> stopIdling = new(player.id, onMessageReceived: null);

        // From the server to everybody who sees the player.
        public readonly NetworkWorldIdMessageHandlerDelayed<SetTankSettings> setTankSettings = new(
            player.id,
            (message, _) => player.SetTankSettings(message.settings)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<SetTeam> setTeam = new(player.id, (message, _) => player.SetTeam(message.team));
        public readonly NetworkWorldIdMessageHandlerDelayed<SetTank> setTank = new(
            player.id,
            (message, _) => player.tank = message.tankReference
        );
        /// <summary>
        /// Sets the star count on the player object, whereas `starEarned` below informs the owner's
        /// reward code.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<SetStars> setStars = new(
            player.id,
            (message, _) => player.stars = message.stars
        );

        // From the server to the owner.
        public readonly NetworkWorldIdMessageHandlerDelayed<SetSpectateTarget> setSpectateTarget = new(
            player.id,
            (message, _) => player._spectating.OnTargetSet(message)
        );
        /// <summary>
        /// Losing the target is a message of its own, so `setSpectateTarget` need not express "no
        /// target".
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<ClearSpectateTarget> clearSpectateTarget = new(
            player.id,
            (_, _) => player._spectating.LoseTarget()
        );
        /// <summary>
        /// Shares its message type with the next handler, with opposite roles: here the info names
        /// the victim of this player, there it names the killer. Queuing on the wrong one would
        /// swap them.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<DestroyedPlayerTank> destroyedPlayerTank = new(
            player.id,
            (message, _) => Events.Raise(player.onDestroyedPlayerTank, message.info)
        );
        /// <summary>
        /// The one handler that uses the lateness: it passes on how late the loss is handled, so
        /// that `_tankLifecycle` can allow for it.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<DestroyedPlayerTank> tankDestroyedByPlayer = new(
            player.id,
            (message, lateness) => player._tankLifecycle.OnTankLost(message.info, lateness)
        );

        /// <summary>
        /// From here on the directions are mixed, because later handlers must follow the existing
        /// ones whatever their direction. This one is a request from the owner.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<ChangeSpottedEnemyRequest> changeSpottedEnemy = new(
            player.id,
            (request, _) => player.spottedEnemy = request.spottedEnemy
        );
        /// <summary>
        /// Writes `_spottedEnemy` directly, while the request above goes through `spottedEnemy`.
        /// Keep the two apart, or receiving the value would also run whatever the setter does.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<SetSpottedEnemy> setSpottedEnemy = new(
            player.id,
            (message, _) => player._spottedEnemy = message.spottedEnemy
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EmptyRequest> refreshUserData = new(
            player.id,
            (_, _) => player.RefreshUserData()
        );
        /// <summary>
        /// The message is addressed to the owner alone, so other clients that see the player do not
        /// get it.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<ChestDropped> chestDropped = new(
            player.id,
            (message, _) => player._rewards.OnChestDropped(message)
        );
        public readonly NetworkWorldIdMessageHandlerDelayed<EngramDropped> engramDropped = new(
            player.id,
            (message, _) => player._rewards.OnEngramDropped(message)
        );
        /// <summary>
        /// Only raises an event with the reason; no state of the player changes here.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<SpawnTankFailed> spawnTankFailed = new(
            player.id,
            (message, _) => Events.Raise(player.onSpawnTankFailed, message.reason)
        );
        /// <summary>
        /// Calls the type `Rewards` and not the player's `_rewards`, so this callback does not use
        /// the captured player. The message carries the new total, not an increment.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<StarEarned> starEarned = new(
            player.id,
            (message, _) => Rewards.OnStarEarned(message)
        );
        /// <summary>
        /// A request to the server although it stands last; its position is part of the wire order
        /// and says nothing about its direction.
        /// </summary>
        public readonly NetworkWorldIdMessageHandlerDelayed<ChangeTankUpgradeLevelRequest> changeTankUpgradeLevel = new(
            player.id,
            (request, _) => player.SetUpgradeLevel(request.upgradeLevel)
        );
    }
}
