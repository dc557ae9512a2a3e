namespace BackendPlatform;

/// <summary>The chest that a new player receives in the tutorial.</summary>
public sealed class GiveTutorialChestResult
{
    public string chestSlotsJson = "";
    public int tutorialIndex;
    public bool error;
}

public sealed class GiveStarResult
{
    public int stars; // progress towards the star chest, after this grant
    public bool error;
}
