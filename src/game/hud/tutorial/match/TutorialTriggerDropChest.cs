using Game.Drops;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Gives a new player the next chest of the tutorial. It drops where the trigger is, and flies to the player's tank.</summary>
public sealed class TutorialTriggerDropChest : TutorialTrigger
{
    private const int lastTutorialIndex = 1;
    private const int mostRequests = 3;
    private const float retryDelay = 5;

    private bool _given;

    protected override void Trigger() => StartRoutine(AskForChest());

    /// <summary>A failed request gets no answer, so it asks again until there is a chest.</summary>
    private Steps AskForChest()
    {
        for (int i = 0; i < mostRequests && !_given && Hub.playerProgress.tutorialIndex <= lastTutorialIndex; i++)
        {
            Hub.GiveTutorialChest(OnChestGiven);
            yield return Wait.Seconds(retryDelay);
        }
    }

    private void OnChestGiven(Chest? chest)
    {
        if (_given || chest is null || this == null)
            return;
        _given = true;
        var position = transform.position;
        localController?.player.DropChest(chest, position.X, position.Y);
    }
}
