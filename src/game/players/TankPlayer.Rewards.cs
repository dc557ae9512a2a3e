/*
 * Turns hits and level-ups on the server into reward requests to the backend, and the answers into
 * messages for the owner. Hits come in through the two static damage handlers, which the match
 * subscribes to its events, and go on to OnHit, which tries a chest before an engram. The answers
 * pass through WhilePlaying; a granted chest also updates the server's copy of the account before
 * its message is queued. On the client the message handlers update the local user's progress and
 * throw chests and engrams to the tank. Two timers and a flag, kept per player, limit how often
 * hits lead to requests.
 */
using System.Numerics;
using BackendPlatform;
using BackendPlatform.Server;
using BackendPlatform.ServerModels;
using Game.Drops;
using Game.TankPlayerComponents.Messages;

namespace Game;

public partial class TankPlayer
{
    /// <summary>
    /// What the player wins by hitting others and by levelling up: chests, engrams and stars. The server has the backend grant
    /// them, and tells the owner.
    /// </summary>
    private sealed class Rewards(TankPlayer player)
    {
        /// <summary>
        /// Counted on Time.time from the last request, or at first from the creation of the player:
        /// one created at 1000 can ask for a chest from 1180 on.
        /// </summary>
        private const float chestDropInterval = 180;

        private double _nextChestDropTime = Time.time + chestDropInterval;
        /// <summary>
        /// engramDropRate is used as an interval, so a larger value makes engrams rarer.
        /// </summary>
        private double _nextEngramDropTime = Time.time + SkirmoraServerVars.vars.engramDropRate;

        /// <summary>Stays set after a refusal: the player is not offered another one in this match.</summary>
        private bool _droppingTutorialChest;

        private static string password => SkirmoraServerVars.vars.scriptPassword;

        /// <summary>Null for players without an account, who win nothing.</summary>
        private string? userId => player.id.owner?.userId is { Length: > 0 } id ? id : null;
        private ServerAccount account => player._account;

        // On the server.

        /// <summary>Nobody wins anything by hitting himself.</summary>
        public static void OnTankDamagedServer(PlayerTank tank, TankPlayerReference damager)
        {
            // The null reference has player id -1, and a player who has left is no longer
            // registered. The lookup gives null for both, and the hit earns nothing.
            if (damager != tank.player)
                GetTankPlayerForReference(damager.playerId)?._rewards.OnHit(tank.remotePosition); // where the damager saw it
        }

        public static void OnDestructibleObjectDamagedServer(TankPlayerReference damager, Vector2 position) =>
            GetTankPlayerForReference(damager.playerId)?._rewards.OnHit(position);

        /// <param name="level">From 1</param>
        public void OnTankLeveledUp(int level)
        {
            // The level goes to the backend with the request, but the number the owner is told
            // comes from the answer.
            if (userId is { } id)
                BackendServerAPI.GivePlayerStars(id, password, level, WhilePlaying<GiveStarResult>(OnStarsGiven));
        }

        private void OnHit(Vector2 position)
        {
            // One hit asks for one reward at most. When a chest was asked for, the engram timer is
            // left alone, so an engram that is due can still come with the next hit.
            if (!CheckDropChest(position))
                CheckDropEngram(position);
        }

        /// <summary>
        /// Returns true when a request has been sent, which does not mean that a chest has been
        /// granted.
        /// </summary>
        private bool CheckDropChest(Vector2 position)
        {
            if (userId is not { } id || account.chestInventory.chestsFull)
                return false;
            // The tutorial branch neither reads nor moves the timer, so a player who finishes the
            // tutorial after the first interval can get a regular chest with the next hit.
            if (!account.playerProgress.isTutorialOver)
                return CheckDropTutorialChest(id, position);
            if (_nextChestDropTime > Time.time)
                return false;
            // Moved before the request goes out, so that further hits do not ask again while the
            // answer is pending. A refused request uses up the interval too.
            _nextChestDropTime = Time.time + chestDropInterval;
            AskForChest(id, position);
            return true;
        }

        /// <summary>New players get their chests one at a time, and need not wait for them.</summary>
        private bool CheckDropTutorialChest(string id, Vector2 position)
        {
            // The count covers a chest already in the inventory, the flag one still on its way.
            // Without the flag, quick hits would ask for several.
            if (account.chestInventory.chestCount > 0 || _droppingTutorialChest)
                return false;
            _droppingTutorialChest = true;
            AskForTutorialChest(id, position);
            return true;
        }

        private void CheckDropEngram(Vector2 position)
        {
            if (userId is not { } id || _nextEngramDropTime > Time.time)
                return;
            _nextEngramDropTime = Time.time + SkirmoraServerVars.vars.engramDropRate;
            AskForEngram(id, position);
        }

        // Methods of their own, because a lambda that captures a parameter allocates whenever its method is called, and hits are frequent.

        private void AskForChest(string id, Vector2 position) =>
            BackendServerAPI.GivePlayerChest(id, password, WhilePlaying<GiveChestResult>(result => OnChestGiven(result, position)));

        private void AskForTutorialChest(string id, Vector2 position) =>
            BackendServerAPI.GivePlayerTutorialChest(
                id,
                WhilePlaying<GiveTutorialChestResult>(result => OnTutorialChestGiven(result, position))
            );

        private void AskForEngram(string id, Vector2 position) =>
            BackendServerAPI.GivePlayerEngram(id, password, WhilePlaying<GiveEngramResult>(result => OnEngramGiven(result, position)));

        /// <summary>Ignores the answer when the match has ended or the player has left. The account has the reward all the same.</summary>
        private Action<T> WhilePlaying<T>(Action<T> onResult)
        {
            // Taken when the request is made, so the check concerns that match and not one started
            // since. isRegistered compares the instance, so it also fails when another player has
            // taken over the index.
            var world = NetworkWorld.instance;
            return result =>
            {
                if (world != null && player.isRegistered)
                    onResult(result);
            };
        }

        private void OnChestGiven(GiveChestResult result, Vector2 position)
        {
            if (result.error)
                return;
            // Must come before SendChest, which reads the chest from the refreshed slots.
            account.chestInventory.RefreshChests(result.chestSlotsJson);
            SendChest(result.chestIndex, position);
        }

        private void OnTutorialChestGiven(GiveTutorialChestResult result, Vector2 position)
        {
            if (result.error)
                return;
            // From here on the refreshed chest count holds back the next request in place of the
            // flag.
            _droppingTutorialChest = false;
            account.chestInventory.RefreshChests(result.chestSlotsJson);
            account.playerProgress.OnTutorialChestGiven(result);
            // The chest was asked for while the inventory was empty, so it is looked up in the
            // first slot.
            SendChest(slotIndex: 0, position);
        }

        private void SendChest(int slotIndex, Vector2 position)
        {
            var slot = account.chestInventory.GetChest(slotIndex);
            if (slot.chest == null)
            {
                Log.Warning("Unknown Chest Given In Slot: " + slotIndex);
                return;
            }
            var message = player._messages.chestDropped.QueueMessage();
            message.drop = slot.chest;
            message.tier = slot.tier;
            message.x = position.X;
            message.y = position.Y;
            message.slotIndex = slotIndex;
            message.locked = slot.state == ChestInventoryChestState.Locked;
        }

        private void OnEngramGiven(GiveEngramResult result, Vector2 position)
        {
            if (result.error)
                return;
            // The name yields both the engram and its tier; nothing is sent for a name that is not
            // found.
            if (Engram.Get(result.engramName, out var tier) is not { } engram)
            {
                Log.Warning("Unknown Engram Given: " + result.engramName);
                return;
            }
            var message = player._messages.engramDropped.QueueMessage();
            message.drop = engram;
            message.tier = tier;
            message.x = position.X;
            message.y = position.Y;
        }

        private void OnStarsGiven(GiveStarResult result)
        {
            if (!result.error)
                player._messages.starEarned.QueueMessage().stars = result.stars;
        }

        // On the owner's client.

        public void OnChestDropped(ChestDropped message)
        {
            // Valid slots run from 0 to chestListSize - 1. A message outside that range, or
            // without a chest, changes nothing here.
            if (message.drop is not { } chest || message.slotIndex is < 0 or >= ChestInventory.chestListSize)
                return;
            // The inventory gets the chest even when the player has no tank. DropChest then shows
            // nothing, and onChestCollected is not raised.
            SocialUserTankUpgradeProgressCollection.OnChestDropped(chest, message.tier, message.slotIndex, message.locked);
            player.DropChest(chest, message.x, message.y);
        }

        public void OnEngramDropped(EngramDropped message)
        {
            if (message.drop is not { } engram)
                return;
            SocialUserTankUpgradeProgressCollection.engramInventory.OnEngramDropped(engram);
            player.DropEngram(engram, message.x, message.y);
        }

        public static void OnStarEarned(StarEarned message) => SocialUserTankUpgradeProgressCollection.OnStarGiven(message.stars);
    }
}
