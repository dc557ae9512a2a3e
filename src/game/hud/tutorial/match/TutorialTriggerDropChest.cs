using Game.Drops;

namespace Game;

/// <summary>Gives a new player the next chest of the tutorial. It drops where the trigger is, and flies to the player's tank.</summary>
public sealed class TutorialTriggerDropChest : TutorialTrigger
{
    protected override void Trigger() => TutorialChestRequest.Begin(OnChestGiven);

    /// <summary>The player may have left the training by now.</summary>
    private void OnChestGiven(Chest chest)
    {
        if (this == null)
            return;
        var place = transform.position;
        localController?.player.DropChest(chest, place.X, place.Y);
    }
}
