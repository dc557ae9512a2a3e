using System.Text.Json;
using BackendPlatform.Client;
using Social;

namespace Game;

/// <summary>Settings that the backend sends with each login, in its title data.</summary>
public static class RemoteSettings
{
    private const string titleDataKey = "RemoteSettings";
    private const int success = 200;
    private const int notFound = 404;

    /// <summary>Whether they came from the server, whether they have changed, and the server's response.</summary>
    public static event Action<bool, bool, int>? onUpdated;

    private static string _text = "";
    private static Dictionary<string, JsonElement> _settings = [];

    static RemoteSettings() => SocialUser.localUser.onLogInSuccess += OnSocialUserLoggedIn;

    public static bool GetBool(string key, bool fallback) =>
        _settings.TryGetValue(key, out var value) && value.ValueKind is JsonValueKind.True or JsonValueKind.False
            ? value.GetBoolean()
            : fallback;

    private static void OnSocialUserLoggedIn()
    {
        var text = SocialUser.localUser.titleData.GetValueOrDefault(titleDataKey, "");
        bool changed = text != _text;
        _text = text;
        _settings = BackendClientAPI.DeserializeObject<Dictionary<string, JsonElement>>(text) ?? [];
        Events.Raise(onUpdated, text != "", changed, text != "" ? success : notFound);
    }
}
