/*
 * Turns the economy and match settings into texts that players look up by key. Write builds the
 * whole dictionary: the private helpers shape the structured entries, which then become JSON,
 * while single numbers are formatted with the invariant culture so that the server's locale cannot
 * alter them. Nothing is kept between calls; each one reads the settings afresh.
 */
using System.Globalization;

namespace Backend;

/// <summary>What every player may know of the economy and the matches, as texts by their keys.</summary>
internal static class TitleData
{
    /// <summary>
    /// The keys and the member names inside the JSON are what players read, so renaming one breaks
    /// them. The keys of UpgradeCosts are the member names of TankRarity, so renaming a rarity
    /// changes the output too. The setting maxPlayers goes out twice, here and in
    /// MatchmakingSettings.
    /// </summary>
    public static Dictionary<string, string> Write(EconomySettings economy, MatchSettings matches) =>
        new()
        {
            ["UpgradeCosts"] = ServiceJson.Write(economy.upgrades.ToDictionary(static entry => entry.Key.ToString(), WriteSteps)),
            ["TierCosts"] = ServiceJson.Write(economy.tierCosts),
            ["FreeChests"] = ServiceJson.Write(WriteFreeChests(economy)),
            ["StarChest"] = ServiceJson.Write(WriteStarChest(economy)),
            ["Engrams"] = ServiceJson.Write(new Dictionary<string, int> { ["CurrencyDropRate"] = matches.capsuleInterval }),
            ["RemoteSettings"] = """{"show_interstitial_ads":true}""",
            ["maxPlayers"] = matches.maxPlayers.ToString(CultureInfo.InvariantCulture),
            ["maxTeams"] = matches.maxTeams.ToString(CultureInfo.InvariantCulture),
            ["respawnDelay"] = matches.respawnDelay.ToString(CultureInfo.InvariantCulture),
            ["MatchmakingSettings"] = ServiceJson.Write(WriteMatchmaking(matches)),
        };

    /// <summary>
    /// The array keeps the order of the settings, because a step carries no number and is known
    /// only by its position. A step of 100 coins and 5 copies becomes Coins 100 and TankCount 5.
    /// </summary>
    private static Dictionary<string, int>[] WriteSteps(KeyValuePair<TankRarity, UpgradeStepSettings[]> entry) =>
        Array.ConvertAll(entry.Value, static step => new Dictionary<string, int> { ["Coins"] = step.coins, ["TankCount"] = step.copies });

    /// <summary>Players add their tier to the names.</summary>
    private static Dictionary<string, object> WriteFreeChests(EconomySettings economy) =>
        new()
        {
            ["Chests"] = Array.ConvertAll(economy.freeChests, static chest => chest.name + "_"),
            ["RefreshInterval"] = economy.freeChestsRefreshTime,
            ["Spacing"] = economy.freeChestsSpacing,
        };

    /// <summary>
    /// As with the free chests, the name ends in an underscore so that a tier can follow it.
    /// </summary>
    private static Dictionary<string, object> WriteStarChest(EconomySettings economy) =>
        new()
        {
            ["Name"] = economy.starChest.name + "_",
            ["RefreshInterval"] = economy.starChestRefreshTime,
            ["RequiredStars"] = economy.starChestStars,
        };

    /// <summary>Custom matchmaking tells players the map of a server, which they need to join it.</summary>
    private static Dictionary<string, int> WriteMatchmaking(MatchSettings matches) =>
        new()
        {
            ["CustomMatchmakingEnabled"] = 1,
            ["MaxPlayersPerServer"] = matches.maxPlayers,
            ["MinPreferredPlayersPerServer"] = matches.preferredPlayers.min,
            ["MaxPreferredPlayersPerServer"] = matches.preferredPlayers.max,
            ["AvailablePlayersPaddingPerServer"] = matches.placesHeldBack,
            ["MaxAttemptedMatches"] = matches.maxAttemptedServers,
            ["MaxJoinAttempts"] = matches.maxJoinAttempts,
        };
}
