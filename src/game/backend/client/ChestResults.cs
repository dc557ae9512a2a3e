using Game.Settings;

namespace BackendPlatform.ClientModels;

// Chests, engrams and upgrades. Fields that end in Json hold player data, as the inventories read it.

public sealed class UpgradeTankResult
{
    public Tank tank = null!;
    public int newUpgradeLevel;
    public int newTankCount;
    public int newCoinCount;
    public int newXP;
    public bool error;
}

public sealed class UnlockChestResult
{
    public string chestSlotsJson = "";
    public bool error;
}

public sealed class OpenChestResult
{
    public int chestIndex;
    public string chestSlotsJson = "";
    public OpenChestResultChestContents? contents;

    /// <summary>The new balance; -1 leaves it as it was.</summary>
    public int gems;
    public bool error;
}

public sealed class OpenChestResultChestContents
{
    public List<OpenChestResultTank> tanks = [];
    public int coins;
    public int gems;
}

public sealed class OpenChestResultTank
{
    public Tank tank = null!;
    public int amount;
}

public sealed class OpenEngramsResult
{
    /// <summary>One for each opened engram.</summary>
    public List<OpenEngramsResultItem>? items;
    public bool error;
}

public sealed class OpenEngramsResultItem
{
    public List<OpenEngramsResultTank> tanks = [];
    public int coins;
}

public sealed class OpenEngramsResultTank
{
    public Tank tank = null!;
    public int amount;
}

public sealed class OpenFreeChestResult
{
    public string freeChestsJson = "";
    public OpenChestResultChestContents? contents;
    public bool error;
}

public sealed class OpenStarChestResult
{
    public string starChestJson = "";
    public OpenChestResultChestContents? contents;
    public bool error;
}

public sealed class OpenVIPChestResult
{
    public OpenChestResultChestContents? contents;
    public DateTime nextChestTime; // UTC
    public bool error;
}

public sealed class OpenCoinChestResult
{
    public OpenChestResultChestContents? contents;

    /// <summary>Whether another one can be opened.</summary>
    public bool available;
    public bool error;
}

public sealed class GrantTutorialTankResult
{
    public List<OpenChestResultTank>? tanks;
    public int tutorialIndex;
    public bool error;
}
