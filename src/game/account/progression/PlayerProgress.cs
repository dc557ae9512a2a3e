using System.Globalization;
using BackendPlatform;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>A player's experience, which leads to the next tier, and the progress in the tutorial.</summary>
public sealed class PlayerProgress
{
    public event Action? onRefreshed;

    public int tierXP { get; private set; }

    /// <summary>The number of tutorial chests that the player has got.</summary>
    public int tutorialIndex { get; internal set; }

    /// <summary>The player has got them all, and is no newcomer any more.</summary>
    public bool isTutorialOver => tutorialIndex >= tutorialChests.Length;

    internal static Drops.Chest[] tutorialChests => EconomySettings.settings?.tutorialChests ?? [];

    /// <summary>Without experience in the data, the player keeps what there was.</summary>
    public void RefreshProgress(IReadOnlyDictionary<string, string> playerData)
    {
        if (playerData.TryGetValue("XP", out var experience))
            tierXP = ReadNumber(experience);
        tutorialIndex = ReadNumber(playerData.GetValueOrDefault("TutorialIndex"));
        Events.Raise(onRefreshed);
    }

    public void OnTankUpgrade(UpgradeTankResult result)
    {
        tierXP = result.newXP;
        Events.Raise(onRefreshed);
    }

    public void OnTutorialChestGiven(GiveTutorialChestResult result) => tutorialIndex = result.tutorialIndex;

    public void OnTutorialTankGranted(GrantTutorialTankResult result) => tutorialIndex = result.tutorialIndex;

    private static int ReadNumber(string? text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
