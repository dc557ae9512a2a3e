using System.Text.Json;
using BackendPlatform.Client;

namespace Game;

// The title data of daily chests. A record that lacks a member is logged, and counts as absent.

/// <summary>The free chests of a cycle open one after the other.</summary>
/// <param name="refreshInterval">Hours after the first one until the next cycle.</param>
/// <param name="spacing">Hours between two chests.</param>
internal sealed record FreeChestsRules(List<string> names, float refreshInterval, float spacing)
{
    public static FreeChestsRules? Read(IReadOnlyDictionary<string, string> titleData) =>
        TitleDataRecord.Read(
            titleData,
            "FreeChests",
            static members => new FreeChestsRules(
                members["Chests"].Deserialize<List<string>>()!,
                members["RefreshInterval"].GetSingle(),
                members["Spacing"].GetSingle()
            )
        );
}

/// <param name="refreshInterval">Whole hours between two star chests.</param>
internal sealed record StarChestRules(string name, float refreshInterval, int requiredStars)
{
    public static StarChestRules? Read(IReadOnlyDictionary<string, string> titleData) =>
        TitleDataRecord.Read(
            titleData,
            "StarChest",
            static members => new StarChestRules(
                members["Name"] is { ValueKind: JsonValueKind.String } name ? name.GetString()! : "",
                MathF.Round(members["RefreshInterval"].GetSingle()),
                members["RequiredStars"].GetInt32()
            )
        );
}

internal static class TitleDataRecord
{
    public static T? Read<T>(IReadOnlyDictionary<string, string> titleData, string key, Func<Dictionary<string, JsonElement>, T> read)
        where T : class
    {
        if (!titleData.TryGetValue(key, out var text))
            return null;
        try
        {
            if (BackendClientAPI.DeserializeObject<Dictionary<string, JsonElement>>(text) is { } members)
                return read(members);
        }
        catch (Exception exception)
            when (exception is KeyNotFoundException or InvalidOperationException or FormatException or JsonException)
        {
            // Reported below: a member is missing, or of another kind.
        }
        Log.Error("Title Data Cannot Be Read: " + key);
        return null;
    }
}
