/*
 * Collects contradictions in a finished Catalogue as sentences, without changing it or stopping at
 * the first. FindMistakes hands one list to the checks of tanks, tiers and the first upgrade, then
 * tests the chest timing and the named chests itself. An empty list means that none of these rules
 * is broken.
 */
using System.Globalization;

namespace Backend;

/// <summary>Finds mistakes in the economy that no sheet reader can see.</summary>
public static class CatalogueCheck
{
    /// <summary>Answers of the backend have these names beside those of tanks.</summary>
    private static readonly string[] _reservedNames = ["Coins", "Gems", "XP", "TutorialIndex", "TankStore"];

    /// <summary>One sentence for each mistake.</summary>
    public static List<string> FindMistakes(Catalogue catalogue)
    {
        var mistakes = new List<string>();
        CheckTanks(catalogue, mistakes);
        CheckTiers(catalogue, mistakes);
        CheckFirstUpgrade(catalogue, mistakes);
        if (catalogue.freeChests.spacing <= 0 || catalogue.starChest.refreshInterval <= 0)
            mistakes.Add("Free chests and the star chest need a time between them.");
        // These chests are named without a tier, and PlayerData.FindChest finds a chest under its
        // bare name only when it is not tiered. The next loop demands the opposite of the free
        // chests and the star chest.
        foreach (var chest in new[] { catalogue.vipChest, catalogue.coinChest }.Concat(catalogue.tutorialChests))
            if (!catalogue.chests.TryGetValue(chest, out var known) || known.tiered)
                mistakes.Add($"{chest} needs contents, and ignoreTier=true.");
        foreach (var chest in catalogue.freeChests.chests.Append(catalogue.starChest.chest))
            if (!catalogue.chests.TryGetValue(chest, out var known) || !known.tiered)
                mistakes.Add($"{chest} needs contents, and ignoreTier=false.");
        return mistakes;
    }

    private static void CheckTanks(Catalogue catalogue, List<string> mistakes)
    {
        foreach (var tank in catalogue.tanks.Values)
        {
            // A rarity without steps counts as zero, which no tank can fall short of. Fewer steps
            // than upgrades is allowed; only more is a mistake.
            int steps = catalogue.upgradeSteps.GetValueOrDefault(tank.rarity)?.Count ?? 0;
            if (steps > tank.upgrades)
                mistakes.Add(
                    string.Create(CultureInfo.InvariantCulture, $"{tank.name} has {tank.upgrades} upgrades, but {steps} can be bought.")
                );
            if (_reservedNames.Contains(tank.name))
                mistakes.Add($"No tank can be named {tank.name}.");
        }
    }

    private static void CheckTiers(Catalogue catalogue, List<string> mistakes)
    {
        for (int i = 1; i < catalogue.tierCosts.Count; i++)
            if (catalogue.tierCosts[i] <= catalogue.tierCosts[i - 1])
                mistakes.Add("Each tier must cost more experience than the one before.");
        // The first tier has no cost, so the last one reached equals the number of costs: two
        // costs mean that Tier0, Tier1 and Tier2 each need a tank.
        for (var tier = TankTier.Tier0; (int)tier <= catalogue.tierCosts.Count; tier++)
            if (!catalogue.tanks.Values.Any(tank => tank.tier == tier))
                mistakes.Add($"{tier} can be reached, but has no tank.");
    }

    /// <summary>The tutorial asks for an upgrade right after the first chest.</summary>
    private static void CheckFirstUpgrade(Catalogue catalogue, List<string> mistakes)
    {
        // Returns early because the rest needs both the tank and the first entry of
        // tutorialChests.
        if (!catalogue.tanks.TryGetValue(catalogue.tutorialTank, out var tank) || catalogue.tutorialChests.Count == 0)
        {
            mistakes.Add("The tutorial needs a tank and a chest.");
            return;
        }
        var chest = catalogue.chests.GetValueOrDefault(catalogue.tutorialChests[0]);
        var step = catalogue.upgradeSteps.GetValueOrDefault(tank.rarity)?.FirstOrDefault();
        // Counts one copy besides those that are certain to be in the chest: with 4 in it the sum
        // is 5, enough for a step that takes 5 but not 6. The chest's random cards are left out,
        // and a missing chest adds nothing.
        int copies = 1 + (chest?.tanks.Where(found => found.tank == tank.name).Sum(static found => found.copies) ?? 0);
        // Takes the lowest amount of coins the chest can bring, so that the upgrade is affordable
        // even with the worst luck.
        int coins = catalogue.newAccountCoins + (chest?.coins.min ?? 0);
        if (step == null || copies < step.copies || coins < step.coins)
            mistakes.Add("The first tutorial chest must pay for the first upgrade of the first tank.");
    }
}
