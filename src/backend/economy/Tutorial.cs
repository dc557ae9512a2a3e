namespace Backend;

/// <summary>What new players are given: their first chests, one after the other, and their first tank.</summary>
internal sealed class Tutorial(Catalogue catalogue, PlayerData playerData, Rewards rewards)
{
    private const string indexKey = "TutorialIndex";

    public bool IsOver(Account account) => account.tutorialIndex >= catalogue.tutorialChests.Count;

    /// <summary>Always in the first slot, and only while no chest is waiting.</summary>
    public Result<TutorialChest> GiveChest(Account account)
    {
        if (IsOver(account))
            return Refusal.Because("No More Tutorial Chests");
        if (Array.Exists(account.slots, static slot => slot.chest != null))
            return Refusal.Because("A Chest Is Waiting");
        account.slots[0].chest = catalogue.tutorialChests[account.tutorialIndex++];
        return new TutorialChest(playerData.WriteSlots(account), account.tutorialIndex);
    }

    /// <summary>Once, whatever the player owns by then.</summary>
    public Result<Dictionary<string, int>> GiveTank(Account account)
    {
        if (account.hasTutorialTank)
            return Refusal.Because("The Tank Was Given");
        account.hasTutorialTank = true;
        rewards.GiveTank(account, catalogue.tutorialTank, 1);
        return new Dictionary<string, int> { [catalogue.tutorialTank] = 1, [indexKey] = account.tutorialIndex };
    }
}

internal sealed record TutorialChest(SlotsRecord chestSlots, int tutorialIndex);
