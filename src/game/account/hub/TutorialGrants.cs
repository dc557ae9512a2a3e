/*
 * Requests the chest and the tank that the tutorial gives, and applies the answers to the chest
 * slots, the tanks and the tutorial progress. The two Send methods report tiers and chests to the
 * analytics, and the upgrade and chest operations use them too.
 */
using BackendPlatform;
using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using Game.Drops;

namespace Game;

// What a new player receives, and the analytics of progress.
public static partial class SocialUserTankUpgradeProgressCollection
{
    /// <param name="onGiven">The chest, now in the first slot. Not called when the request failed.</param>
    public static void GiveTutorialChest(Action<Chest?>? onGiven) =>
        BackendClientAPI.GiveTutorialChest(
            user.UntilReset<GiveTutorialChestResult>(result =>
            {
                if (result.error)
                {
                    user.RefreshInventory();
                    return;
                }
                // The slots must be read anew before GetChest(0) below, which would otherwise
                // return what the first slot held before.
                chestInventory.RefreshChests(result.chestSlotsJson);
                playerProgress.OnTutorialChestGiven(result);
                onGiven?.Invoke(chestInventory.GetChest(0).chest);
            })
        );

    /// <param name="onAnswered">Whether the player has got the tank.</param>
    public static void GrantTutorialTank(Action<bool> onAnswered) =>
        BackendClientAPI.GrantTutorialTank(
            user.UntilReset<GrantTutorialTankResult>(result =>
            {
                if (!result.error)
                {
                    progressionCollection.GiveTanks(result.tanks ?? []);
                    playerProgress.OnTutorialTankGranted(result);
                    // Needs GiveTanks to have run, because only owned tanks can be selected.
                    SelectDefaultTank();
                    // OnTankUpgraded reports a tier only when it changes, so the starting tier is
                    // reported here.
                    SendTierUnlocked(TankTier.Tier0);
                }
                // Called after a failure too, unlike onGiven of the tutorial chest.
                onAnswered(!result.error);
            })
        );

    private static void SendTierUnlocked(TankTier tier) =>
        Engine.Analytics.Send("Unlock_Tier", new Dictionary<string, object> { ["Index"] = (int)tier });

    /// <summary>
    /// The event's name is the chest's own with the suffix: a chest named "Wood" that is opened
    /// sends "Wood_Opened". An empty slot's null chest sends nothing.
    /// </summary>
    private static void SendChestEvent(Chest? chest, string what)
    {
        if (chest != null && chest.analyticsName != "")
            Engine.Analytics.Send(chest.analyticsName + what);
    }
}
