using System.Text.Json;

namespace BackendPlatform.Client.Internal;

/// <summary>Reads JSON whose members are only known by name. Dictionaries keep the order of the text.</summary>
internal static class ClientJson
{
    private static readonly JsonSerializerOptions _options = new() { IncludeFields = true };

    /// <summary>Null for a text that is empty, invalid or of another shape.</summary>
    public static T? Deserialize<T>(string? text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return default;
        try
        {
            return JsonSerializer.Deserialize<T>(text, _options);
        }
        catch (JsonException)
        {
            return default;
        }
    }

    /// <summary>The characters of a text, and the JSON of anything else, so that a member may be spelled either way.</summary>
    public static string GetText(this JsonElement element) =>
        element.ValueKind switch
        {
            JsonValueKind.String => element.GetString()!,
            JsonValueKind.Null or JsonValueKind.Undefined => "",
            _ => element.GetRawText(),
        };

    /// <summary>The member's text, see <see cref="GetText(JsonElement)"/>; empty without one.</summary>
    public static string GetText(this Dictionary<string, JsonElement> members, string name) =>
        members.TryGetValue(name, out var member) ? member.GetText() : "";
}
