namespace BackendPlatform;

/// <summary>What a request to the backend brought.</summary>
public abstract class BackendResult
{
    /// <summary>The request failed. All else has its default value then, unless its summary says more.</summary>
    public bool error;
}

// Results of both clients and game servers.

/// <summary>What a function of the economy answered: the text of "success", or why it failed.</summary>
public sealed class CloudScriptResult : BackendResult
{
    public string resultMessage = "";
}

/// <summary>The chest that a new player receives in the tutorial.</summary>
public sealed class GiveTutorialChestResult : BackendResult
{
    public string chestSlotsJson = "";
    public int tutorialIndex;
}

public sealed class GiveStarResult : BackendResult
{
    public int stars; // progress towards the star chest, after this grant
}
