/*
 * Carries the answers of the economy's chest, engram and upgrade calls from CloudScriptReader to
 * their callers. A failed call yields an object with the error set and the rest mostly at its
 * defaults, so the error must be checked before the numbers are used, as 0 can also be a real
 * count. Nullable contents and lists stay null on failure.
 */
using Game.Settings;

namespace BackendPlatform.ClientModels;

// Chests, engrams and upgrades. Fields that end in Json hold player data, as the inventories read it.

public sealed class UpgradeTankResult : BackendResult
{
    /// <summary>
    /// Set on failure too, because it comes from the caller and not from the answer.
    /// </summary>
    public Tank tank = null!;
    public int newUpgradeLevel;
    public int newTankCount;
    public int newCoinCount;
    public int newXP;
}

public sealed class UnlockChestResult : BackendResult
{
    public string chestSlotsJson = "";
}

public sealed class OpenChestResult : BackendResult
{
    public int chestIndex;
    public string chestSlotsJson = "";
    public OpenChestResultChestContents? contents;

    /// <summary>The new balance; -1 leaves it as it was.</summary>
    public int gems;
}

public sealed class OpenChestResultChestContents
{
    /// <summary>
    /// Holds tanks known to this build, so it can be shorter than what the backend granted.
    /// </summary>
    public List<OpenChestResultTank> tanks = [];
    public int coins;
    public int gems;
}

public sealed class OpenChestResultTank
{
    public Tank tank = null!;
    public int amount;
}

public sealed class OpenEngramsResult : BackendResult
{
    /// <summary>One for each opened engram.</summary>
    public List<OpenEngramsResultItem>? items;
}

public sealed class OpenEngramsResultItem
{
    /// <summary>
    /// One tank may appear in several entries, because amounts are not merged as coins are.
    /// </summary>
    public List<OpenEngramsResultTank> tanks = [];
    public int coins;
}

public sealed class OpenEngramsResultTank
{
    public Tank tank = null!;
    public int amount;
}

public sealed class OpenFreeChestResult : BackendResult
{
    public string freeChestsJson = "";
    public OpenChestResultChestContents? contents;
}

public sealed class OpenStarChestResult : BackendResult
{
    public string starChestJson = "";
    public OpenChestResultChestContents? contents;
}

public sealed class OpenVIPChestResult : BackendResult
{
    public OpenChestResultChestContents? contents;
    public DateTime nextChestTime; // UTC
}

public sealed class OpenCoinChestResult : BackendResult
{
    public OpenChestResultChestContents? contents;

    /// <summary>Whether another one can be opened.</summary>
    public bool available;
}

public sealed class GrantTutorialTankResult : BackendResult
{
    public List<OpenChestResultTank>? tanks;
    public int tutorialIndex;
}
