/*
 * Turns a script answer into typed results in two stages. ParseCloudScriptResult first reduces the
 * answer to an error flag and one text, which is the JSON of the success member or a message. The
 * Read methods then parse that text again, each for its own function, through ReadMembers for
 * mixed values or ReadNumbers for plain amounts. Nothing is kept between calls, and text that
 * cannot be parsed becomes null or an empty dictionary instead of an exception.
 */
using System.Text.Json;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Game.Settings;

namespace BackendPlatform.Client.Internal;

/// <summary>Reads what the economy's functions answer. A failed call gives a result with its error set.</summary>
internal static class CloudScriptReader
{
    /// <summary>
    /// These names are looked up with exact case, so they must match the backend's spelling. Coins
    /// and Gems occur both at the top level of an answer and inside Items, with different meanings.
    /// </summary>
    private const string coinsKey = "Coins";
    private const string gemsKey = "Gems";
    private const string itemsKey = "Items";
    private const string chestSlotsKey = "ChestSlots";
    private const string tutorialIndexKey = "TutorialIndex";

    public static CloudScriptResult ParseCloudScriptResult(ScriptAnswer answer)
    {
        // The checks go from the outside in: the call itself failed, it returned nothing, it
        // reported success, or it reported its own error.
        if (answer.error is { } error)
        {
            Log.Info("result.Error.Message: " + error.message);
            return new() { error = true, resultMessage = error.message };
        }
        // Catches both a missing result and a JSON null, so that the lookups below have a real
        // element.
        if (answer.functionResult is not { ValueKind: not JsonValueKind.Null } result)
        {
            const string noResult = "JSON Result NULL";
            Log.Info(noResult);
            return new() { error = true, resultMessage = noResult };
        }
        // Being present and not null is what counts as success; the value is not judged. An object
        // such as {"Coins":5} is passed on as its raw JSON, and a string as its characters, so
        // either form can be parsed by the Read methods.
        if (result.TryGetProperty("success", out var success) && success.ValueKind != JsonValueKind.Null)
            return new() { resultMessage = success.GetText() };
        var message = result.TryGetProperty("error", out var reason) ? reason.GetText() : "";
        Log.Info("CloudScript Error: " + message);
        return new() { error = true, resultMessage = message };
    }

    public static UpgradeTankResult ReadUpgrade(CloudScriptResult answer, Tank tank)
    {
        if (answer.error)
            return new() { tank = tank, error = true };
        // A number that the answer lacks reads as 0 and does not set the error.
        var numbers = ReadNumbers(answer.resultMessage);
        return new()
        {
            tank = tank,
            newUpgradeLevel = numbers.GetValueOrDefault("UpgradeLevel"),
            newTankCount = numbers.GetValueOrDefault("RemainingUses"),
            newCoinCount = numbers.GetValueOrDefault(coinsKey),
            newXP = numbers.GetValueOrDefault("XP"),
        };
    }

    public static UnlockChestResult ReadUnlockedChest(CloudScriptResult answer) =>
        answer.error ? new() { error = true } : new() { chestSlotsJson = answer.resultMessage };

    /// <summary>
    /// The top-level Gems is the new balance, while the gems in contents are what the chest held.
    /// For {"Gems":40,"Items":{"Coins":100,"Gems":5}} gems is 40, contents.coins 100 and
    /// contents.gems 5. Without the outer member gems is -1, since 0 is a possible balance.
    /// </summary>
    public static OpenChestResult ReadOpenedChest(CloudScriptResult answer, int chestIndex) =>
        ReadMembers(answer) is not { } members
            ? new() { error = true }
            : new()
            {
                chestIndex = chestIndex,
                chestSlotsJson = members.GetText(chestSlotsKey),
                contents = GetChestContents(members),
                gems = members.TryGetValue(gemsKey, out var gems) ? gems.GetInt32() : -1,
            };

    public static OpenFreeChestResult ReadFreeChest(CloudScriptResult answer) =>
        ReadMembers(answer) is not { } members
            ? new() { error = true }
            : new() { freeChestsJson = members.GetText("FreeChests"), contents = GetChestContents(members) };

    public static OpenStarChestResult ReadStarChest(CloudScriptResult answer) =>
        ReadMembers(answer) is not { } members
            ? new() { error = true }
            : new() { starChestJson = members.GetText("StarChest"), contents = GetChestContents(members) };

    public static OpenVIPChestResult ReadVIPChest(CloudScriptResult answer) =>
        ReadMembers(answer) is not { } members
            ? new() { error = true }
            : new() { contents = GetChestContents(members), nextChestTime = ReadTime(members, "NextAvailableDate") };

    /// <summary>
    /// False also for a failed call, unreadable text or a missing member; the comparison with true
    /// turns the null of those last parses into false.
    /// </summary>
    public static bool ReadCoinChestAvailable(CloudScriptResult answer) =>
        !answer.error && ClientJson.Deserialize<Dictionary<string, bool>>(answer.resultMessage)?.GetValueOrDefault("Available") == true;

    /// <summary>
    /// Here Coins stands at the top level and is the chest's content, not under Items. An answer
    /// without it counts as failed.
    /// </summary>
    public static OpenCoinChestResult ReadCoinChest(CloudScriptResult answer) =>
        ReadMembers(answer) is { } members && members.TryGetValue(coinsKey, out var coins)
            ? new()
            {
                contents = new() { coins = coins.GetInt32() },
                available = members.TryGetValue("NextAvailable", out var next) && next.GetBoolean(),
            }
            : new() { error = true };

    public static GiveTutorialChestResult ReadTutorialChest(CloudScriptResult answer) =>
        ReadMembers(answer) is not { } members
            ? new() { error = true }
            : new()
            {
                chestSlotsJson = members.GetText(chestSlotsKey),
                tutorialIndex = members.TryGetValue(tutorialIndexKey, out var index) ? index.GetInt32() : 0,
            };

    public static GrantTutorialTankResult ReadTutorialTank(CloudScriptResult answer)
    {
        // A failed call and unreadable text both end as an empty dictionary, so one count check
        // covers them. The index shares the object with the tanks, and ReadTanks skips it because
        // it matches no tank name.
        var members = answer.error ? [] : ReadNumbers(answer.resultMessage);
        return members.Count == 0
            ? new() { error = true }
            : new() { tutorialIndex = members.GetValueOrDefault(tutorialIndexKey), tanks = ReadTanks(members) };
    }

    public static OpenEngramsResult ReadEngrams(CloudScriptResult answer)
    {
        // The outer list has one entry for each engram, the next one its parts, and each part maps
        // names to amounts.
        if (answer.error || ClientJson.Deserialize<List<List<Dictionary<string, int>>>>(answer.resultMessage) is not { } engrams)
            return new() { error = true };
        return new() { items = engrams.ConvertAll(ReadEngram) };
    }

    private static OpenEngramsResultItem ReadEngram(List<Dictionary<string, int>> contents)
    {
        var item = new OpenEngramsResultItem();
        // Flattens the parts, so [{"Coins":50},{"Coins":20}] gives 70 coins. Names that are
        // neither coins nor a known tank are dropped.
        foreach (var (name, amount) in contents.SelectMany(static part => part))
            if (name == coinsKey)
                item.coins += amount;
            else if (Tank.sortedTanks.TryGetValue(name, out var tank))
                item.tanks.Add(new() { tank = tank, amount = amount });
        return item;
    }

    private static OpenChestResultChestContents GetChestContents(Dictionary<string, JsonElement> members)
    {
        // Items may be an object or a string that contains JSON, since GetText gives the same kind
        // of text for both. Coins and Gems also pass through ReadTanks, which leaves them out as
        // unknown tanks.
        var items = ReadNumbers(members.GetText(itemsKey));
        return new()
        {
            coins = items.GetValueOrDefault(coinsKey),
            gems = items.GetValueOrDefault(gemsKey),
            tanks = ReadTanks(items),
        };
    }

    /// <summary>Tanks that this build does not know are left out.</summary>
    private static List<OpenChestResultTank> ReadTanks(Dictionary<string, int> amounts)
    {
        var tanks = new List<OpenChestResultTank>();
        foreach (var (name, amount) in amounts)
            if (Tank.sortedTanks.TryGetValue(name, out var tank))
                tanks.Add(new() { tank = tank, amount = amount });
        return tanks;
    }

    /// <summary>
    /// One value that is not a whole number makes the whole text unreadable, which gives an empty
    /// dictionary and not a partial one.
    /// </summary>
    private static Dictionary<string, int> ReadNumbers(string text) => ClientJson.Deserialize<Dictionary<string, int>>(text) ?? [];

    /// <summary>Null when the call failed, or its text is no object.</summary>
    internal static Dictionary<string, JsonElement>? ReadMembers(CloudScriptResult answer) =>
        answer.error ? null : ClientJson.Deserialize<Dictionary<string, JsonElement>>(answer.resultMessage);

    /// <summary>Milliseconds since 1970; the minimum date without the member.</summary>
    internal static DateTime ReadTime(Dictionary<string, JsonElement> members, string name) =>
        members.TryGetValue(name, out var time) ? DateTime.UnixEpoch.AddMilliseconds(time.GetInt64()) : default;
}
