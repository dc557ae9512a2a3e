using System.Globalization;

namespace Engine;

/// <summary>Small values that outlive the program, by their keys.</summary>
public static class StoredSettings
{
    private static readonly Dictionary<string, string> _values = [];

    public static int GetInt(string key, int fallback = 0) =>
        _values.TryGetValue(key, out var text) && int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        _values.TryGetValue(key, out var text) && float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : fallback;

    public static string GetString(string key, string fallback = "") => _values.GetValueOrDefault(key, fallback);

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));
    public static void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));
    public static void Set(string key, string value) => _values[key] = value;

    public static bool Has(string key) => _values.ContainsKey(key);
    public static void Delete(string key) => _values.Remove(key);
}
