using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Persistent settings: small values by key. Each profile has its own folder, so that several players can play on one
/// machine; without a profile the values are kept in memory only.
/// </summary>
public static class StoredSettings
{
    /// <summary>The profile's folder; null when nothing is stored.</summary>
    public static string? folder { get; private set; }

    private const string fileName = "settings.json";
    private const double saveDelay = 1;
    private const int triesAtExit = 20;
    private static readonly TimeSpan _pauseAtExit = TimeSpan.FromMilliseconds(50);
    private static readonly JsonSerializerOptions _format = new() { WriteIndented = true };

    private static SortedDictionary<string, string> _values = new(StringComparer.Ordinal);
    private static double _saveTime = double.PositiveInfinity;
    private static int _failedSaves; // in a row

    private static bool isDue => !double.IsPositiveInfinity(_saveTime);

    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(_values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out int value) ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(_values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out float value) ? value : fallback;

    public static string GetString(string key, string fallback = "") => _values.GetValueOrDefault(key, fallback);

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, string value)
    {
        if (_values.TryGetValue(key, out var known) && known == value)
            return;
        _values[key] = value;
        SaveSoon();
    }

    public static bool Has(string key) => _values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (_values.Remove(key))
            SaveSoon();
    }

    /// <summary>Loads a profile's settings. Changes are saved there from now on, at the latest when the program ends.</summary>
    public static void Open(string profileFolder)
    {
        Save();
        AppDomain.CurrentDomain.ProcessExit -= SaveAtExit;
        AppDomain.CurrentDomain.ProcessExit += SaveAtExit;
        try
        {
            _values = Read(Path.Combine(profileFolder, fileName));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // A file that cannot be read must not be overwritten either.
            Log.Warning("Settings Only Last Until The End, Because Theirs Cannot Be Read: " + exception.Message);
            folder = null;
            return;
        }
        folder = profileFolder;
    }

    /// <summary>Keeps further changes in memory only.</summary>
    public static void StopSaving()
    {
        AppDomain.CurrentDomain.ProcessExit -= SaveAtExit;
        folder = null;
    }

    /// <summary>Saves changes at once, or soon again when another program has the file, such as a virus scanner.</summary>
    public static void Save()
    {
        if (!isDue)
            return;
        _saveTime = double.PositiveInfinity;
        if (folder is null)
            return;
        var file = Path.Combine(folder, fileName);
        try
        {
            Directory.CreateDirectory(folder);
            OwnerFile.Write(file, JsonSerializer.Serialize(_values, _format)); // the device's id is all that a login needs
            _failedSaves = 0;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            SaveSoon();
            if (++_failedSaves == 2) // the first passes by itself, and the others say nothing new
                Log.Warning("Settings Could Not Be Saved: " + exception.Message);
        }
    }

    internal static void SaveWhenDue()
    {
        if (isDue && Time.realtime >= _saveTime)
            Save();
    }

    /// <summary>Clears all settings and keeps them in memory only, for tests.</summary>
    internal static void Reset()
    {
        folder = null;
        _values.Clear();
        _saveTime = double.PositiveInfinity;
        _failedSaves = 0;
    }

    private static void SaveSoon() => _saveTime = Math.Min(_saveTime, Time.realtime + saveDelay);

    private static void SaveAtExit(object? sender, EventArgs arguments)
    {
        Save();
        for (int i = 1; i < triesAtExit && isDue; i++)
        {
            Thread.Sleep(_pauseAtExit);
            Save();
        }
    }

    private static SortedDictionary<string, string> Read(string file)
    {
        var values = new SortedDictionary<string, string>(StringComparer.Ordinal);
        if (!File.Exists(file))
            return values;
        try
        {
            // Every start waits for this. A serializer needs 30 ms more, because the runtime compiles it first.
            using var document = JsonDocument.Parse(SharedFile.Read(file));
            foreach (var value in document.RootElement.EnumerateObject())
                values[value.Name] = value.Value.GetString() ?? "";
            return values;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            File.Move(file, file + ".damaged", overwrite: true); // the next save would write over it
            Log.Warning("Damaged Settings Were Set Aside: " + exception.Message);
            return new(StringComparer.Ordinal);
        }
    }
}
