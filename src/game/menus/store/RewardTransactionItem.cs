namespace Game.UI;

/// <summary>A line that tells what the player got. No screen has one yet.</summary>
public sealed class RewardTransactionItem : Component
{
    public Text label = null!;
}
