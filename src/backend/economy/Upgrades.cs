using System.Text.Json.Serialization;

namespace Backend;

/// <summary>Upgrades of tanks, paid with coins and copies.</summary>
internal sealed class Upgrades(Catalogue catalogue)
{
    public Result<UpgradedTank> Upgrade(Account account, TankArguments arguments)
    {
        if (catalogue.tanks.GetValueOrDefault(arguments.tankItemId) is not { } tank || account.FindItem(tank.name) is not { } owned)
            return Refusal.Because("The Player Does Not Own This Tank");
        if (catalogue.upgradeSteps.GetValueOrDefault(tank.rarity) is not { } steps || owned.upgradeLevel >= steps.Count)
            return Refusal.Because("The Tank Has All Upgrades");
        var step = steps[owned.upgradeLevel];
        if (owned.spareCopies < step.copies || account.coins < step.coins)
            return Refusal.Because("Too Few Copies Or Coins");
        // The first upgrade turns one copy into the tank itself, which never pays for another.
        owned.uses = owned.spareCopies - step.copies + 1;
        owned.upgradeLevel++;
        account.coins -= step.coins;
        account.experience += step.experience;
        return new UpgradedTank(owned.upgradeLevel, owned.uses, account.coins, account.experience);
    }
}

internal sealed record UpgradedTank(int upgradeLevel, int remainingUses, int coins, [property: JsonPropertyName("XP")] int experience);
