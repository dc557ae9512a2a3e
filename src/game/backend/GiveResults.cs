namespace BackendPlatform;

/// <summary>The chest that a new player is given to learn about chests.</summary>
public sealed class GiveTutorialChestResult
{
    public string chestSlotsJson = "";
    public int tutorialIndex;
    public bool error;
}

public sealed class GiveStarResult
{
    public int stars; // towards the star chest, after the grant
    public bool error;
}
