namespace Backend;

/// <summary>Capsules from matches: players collect them and open all at once.</summary>
internal sealed class Capsules(Catalogue catalogue, PlayerData playerData, Rewards rewards)
{
    private const int maxUnopened = 50;

    public Result<GiveEngramAnswer> Give(Account account)
    {
        if (account.capsules.Count >= maxUnopened || catalogue.capsules.Count == 0)
            return Refusal.Because("Too Many Unopened Capsules");
        var choices = catalogue.capsules.Values.Select(static capsule => (capsule.name, capsule.weight)).ToList();
        var key = PlayerData.GetKey(rewards.Draw(choices), rewards.GetTier(account));
        account.capsules.Add(key);
        return new GiveEngramAnswer { engramName = key };
    }

    /// <summary>One list for each capsule, in the order in which they came. Doubled, all of them are opened a second time after that.</summary>
    public Result<List<Dictionary<string, int>[]>> Open(Account account, OpenPickupsArguments arguments)
    {
        if (arguments.doublePickups is not (0 or 1))
            return Refusal.Because("Wrong Arguments");
        var opened = new List<Dictionary<string, int>[]>();
        for (int round = 0; round <= arguments.doublePickups; round++)
            foreach (var key in account.capsules)
                if (playerData.FindCapsule(key, out var tier) is { } capsule)
                    opened.Add([rewards.OpenCapsule(account, capsule, tier).Write()]);
        if (opened.Count == 0)
            return Refusal.Because("No Capsules");
        account.capsules.RemoveAll(key => playerData.FindCapsule(key, out _) != null);
        return opened;
    }
}
