/*
 * Sends the backend the requests that upgrade a tank or open chests and engrams, and applies the
 * answers to the collections that this class holds. A public method first checks what is known
 * locally and returns without a request if that rules the action out. Otherwise it marks the
 * action as begun where the inventory tracks that, and passes a callback wrapped in
 * user.UntilReset. On success the callback hands the result to the collections; on an error it
 * ends the begun state and calls user.RefreshInventory, so that local numbers follow the backend
 * again.
 */
using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using Game.Drops;

namespace Game;

// Upgrades, chests and engrams.
public static partial class SocialUserTankUpgradeProgressCollection
{
    /// <param name="onAnswered">Whether the tank was upgraded.</param>
    /// <returns>False if there are too few coins, or no further upgrade. The backend is not asked then.</returns>
    public static bool UpgradeTank(TankUpgradeProgress progress, Action<bool>? onAnswered)
    {
        // Neither early return invokes onAnswered, so a caller that waits for the callback must
        // look at the return value first.
        if (upgradeCostCollection[progress] is not { } cost)
            return false;
        if (progressionCollection.coins < cost.coins)
        {
            Events.Raise(onCoinPurchaseAttempted);
            return false;
        }
        BackendClientAPI.UpgradeTank(
            progress.tank,
            user.UntilReset<UpgradeTankResult>(result =>
            {
                if (!result.error)
                    OnTankUpgraded(result);
                else
                    user.RefreshInventory();
                // Comes last, so on success the callback already finds the new level, experience
                // and tier applied.
                onAnswered?.Invoke(!result.error);
            })
        );
        return true;
    }

    private static void OnTankUpgraded(UpgradeTankResult result)
    {
        // currentTier is worked out from playerProgress.tierXP at each read, and OnTankUpgrade
        // overwrites that number with result.newXP. Read any later, the old tier would equal the
        // new one and no unlock would be noticed.
        var oldTier = currentTier;
        progressionCollection.UpgradeTank(result);
        playerProgress.OnTankUpgrade(result);
        if (currentTier == oldTier)
            return;
        SendTierUnlocked(currentTier);
        dailyChests.OnTierChanged(currentTier);
    }

    // The chest slots.

    /// <summary>Starts the timer of a locked chest.</summary>
    public static void UnlockChest(int index)
    {
        // An empty slot, or a chest whose timer has been started already, is ignored without a
        // request.
        var slot = chestInventory.GetChest(index);
        if (slot.chest == null || slot.state != ChestInventoryChestState.Locked)
            return;
        // Set before the request, so that an answer finds it set. OnChestUnlocked clears it on
        // success and error alike, and OnSocialUserReset clears it too.
        requestingUnlockChest = true;
        BackendClientAPI.UnlockChest(index, user.UntilReset<UnlockChestResult>(OnChestUnlocked));
    }

    /// <param name="useGems">Pays for the time that is left. An unlocked chest is free all the same.</param>
    public static void OpenChest(int index, bool useGems)
    {
        var slot = chestInventory.GetChest(index);
        if (slot.chest == null)
            return;
        // Only a chest that is not unlocked yet needs gems. With a gemPrice of 12, a player with
        // 10 gems raises the event and sends nothing, while one with exactly 12 goes on. Without
        // useGems such a chest stays as it is.
        if (slot.state != ChestInventoryChestState.Unlocked)
        {
            if (!useGems)
                return;
            if (progressionCollection.gems < slot.gemPrice)
            {
                Events.Raise(onGemPurchaseAttempted);
                return;
            }
        }
        // Begins a state that OnChestOpened must end, through chestInventory.OnChestOpened or
        // FailOpenChest. A new exit from that handler has to call one of them.
        chestInventory.BeginOpenChest();
        BackendClientAPI.OpenChest(index, useGems, user.UntilReset<OpenChestResult>(OnChestOpened));
    }

    /// <summary>A chest was won in a match, and is in the backend already.</summary>
    public static void OnChestDropped(Chest chest, TankTier tier, int slotIndex, bool locked)
    {
        chestInventory.OnChestDropped(chest, tier, slotIndex, locked);
        // IndexOf gives -1 for a chest outside the tutorial, which becomes 0 and changes nothing
        // below. The third tutorial chest has index 2 and gives 3, the number of chests received
        // so far. Max keeps the progress from going back when an earlier chest drops again.
        int tutorialChests = Array.IndexOf(PlayerProgress.tutorialChests, chest) + 1;
        playerProgress.tutorialIndex = Math.Max(playerProgress.tutorialIndex, tutorialChests);
        SendChestEvent(chest, "_Dropped");
    }

    /// <summary>
    /// The inventory gets the result even when it is an error; the refresh then follows on top.
    /// </summary>
    private static void OnChestUnlocked(UnlockChestResult result)
    {
        requestingUnlockChest = false;
        chestInventory.OnChestUnlocked(result);
        if (result.error)
            user.RefreshInventory();
    }

    private static void OnChestOpened(OpenChestResult result)
    {
        if (result.error)
        {
            chestInventory.FailOpenChest();
            user.RefreshInventory();
            return;
        }
        progressionCollection.OpenChest(result.contents!);
        progressionCollection.UpdateGems(result.gems);
        // Read before chestInventory.OnChestOpened changes the slot, because the analytics event
        // below still needs the chest.
        var chest = chestInventory.GetChest(result.chestIndex).chest;
        chestInventory.OnChestOpened(result);
        // The contents may include the first tank that the player owns. A selected tank that is
        // owned stays selected.
        SelectDefaultTank();
        SendChestEvent(chest, "_Opened");
    }

    // The chests that come by the clock.

    public static void OpenFreeChest()
    {
        dailyChests.BeginOpenChest();
        BackendClientAPI.OpenFreeChest(user.UntilReset<OpenFreeChestResult>(OnFreeChestOpened));
    }

    public static void OpenStarChest()
    {
        dailyChests.BeginOpenChest();
        BackendClientAPI.OpenStarChest(user.UntilReset<OpenStarChestResult>(OnStarChestOpened));
    }

    /// <summary>
    /// Asks nothing before a login. The answer only sets the availability that OpenCoinChest
    /// checks.
    /// </summary>
    public static void RefreshCoinChestAvailable()
    {
        if (user.loggedIn)
            BackendClientAPI.CheckCoinChestAvailable(user.UntilReset<bool>(OnCoinChestAvailableRefreshed));
    }

    public static void OpenCoinChest()
    {
        // The local flag decides whether a request is sent at all; OnCoinChestOpened sets it to
        // false after a failure.
        if (!dailyChests.coinChestAvailable)
            return;
        dailyChests.BeginOpenChest();
        BackendClientAPI.OpenCoinChest(user.UntilReset<OpenCoinChestResult>(OnCoinChestOpened));
    }

    public static void OpenVIPChest()
    {
        if (!dailyChests.vipChestAvailable)
            return;
        dailyChests.BeginOpenChest();
        BackendClientAPI.OpenVIPChest(user.UntilReset<OpenVIPChestResult>(OnVIPChestOpened));
    }

    /// <param name="newStars">All that count towards the next star chest</param>
    public static void OnStarGiven(int newStars) => dailyChests.SetStars(newStars);

    /// <summary>
    /// The contents are added first, and dailyChests moves on only if that worked. After a failure
    /// TakeDailyChest has already ended the opening, so nothing is left to do here.
    /// </summary>
    private static void OnFreeChestOpened(OpenFreeChestResult result)
    {
        if (TakeDailyChest(result.error, result.contents))
            dailyChests.OnFreeChestOpened(result, currentTier);
    }

    private static void OnStarChestOpened(OpenStarChestResult result)
    {
        if (TakeDailyChest(result.error, result.contents))
            dailyChests.OnStarChestOpened(result, currentTier);
    }

    private static void OnCoinChestAvailableRefreshed(bool available) => dailyChests.RefreshCoinChestAvailable(available);

    private static void OnCoinChestOpened(OpenCoinChestResult result)
    {
        if (TakeDailyChest(result.error, result.contents))
        {
            dailyChests.OnCoinChestOpened(result);
            return;
        }
        // The backend may have opened it, and only its answer got lost. Offer the next one when the backend says that there is one.
        dailyChests.RefreshCoinChestAvailable(false);
        // Until this answer arrives, OpenCoinChest returns at its check, as the availability was
        // just set to false.
        RefreshCoinChestAvailable();
    }

    private static void OnVIPChestOpened(OpenVIPChestResult result)
    {
        if (TakeDailyChest(result.error, result.contents))
            dailyChests.OnVIPChestOpened(result);
    }

    /// <summary>Adds the contents, or says that the chest stayed closed.</summary>
    private static bool TakeDailyChest(bool error, OpenChestResultChestContents? contents)
    {
        // Missing contents count as a failure even without an error. Callers must update their own
        // chest only on true, since FailOpenChest has run otherwise.
        if (error || contents == null)
        {
            dailyChests.FailOpenChest();
            user.RefreshInventory();
            return false;
        }
        progressionCollection.OpenChest(contents);
        return true;
    }

    // Engrams.

    /// <param name="doublePickups">Opens each of them twice.</param>
    public static void OpenEngrams(bool doublePickups)
    {
        if (engramInventory.engrams == 0)
            return;
        // Ended by OnEngramsOpened, with FailOpenEngrams after an error and
        // engramInventory.OnEngramsOpened after a success.
        engramInventory.BeginOpenEngrams();
        BackendClientAPI.OpenEngrams(doublePickups, user.UntilReset<OpenEngramsResult>(OnEngramsOpened));
    }

    private static void OnEngramsOpened(OpenEngramsResult result)
    {
        if (result.error)
        {
            engramInventory.FailOpenEngrams();
            user.RefreshInventory();
            return;
        }
        progressionCollection.OpenEngrams(result);
        engramInventory.OnEngramsOpened(result);
    }
}
