using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Persistent settings: small values by key. Each profile has its own folder, so that several players can play on one
/// machine; without a profile the values are kept in memory only. When several games use one profile, each of them saves only what it
/// has changed itself.
/// </summary>
public static class StoredSettings
{
    /// <summary>The profile's folder; null when nothing is stored.</summary>
    public static string? folder { get; private set; }

    private const string fileName = "settings.json";
    private const string lockName = "settings.lock";
    private const double saveDelay = 1;
    private const int maxTries = 20;
    private static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(50);
    private static readonly JsonSerializerOptions _format = new() { WriteIndented = true };

    private static SortedDictionary<string, string> _values = new(StringComparer.Ordinal);

    /// <summary>The keys that were set or deleted since the last save. False for a value that another game's goes before.</summary>
    private static readonly Dictionary<string, bool> _changes = [];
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
        _changes[key] = true;
        SaveSoon();
    }

    /// <summary>Stores a value that never changes, at once. When another game of this profile has been quicker, its value counts.</summary>
    public static void Add(string key, string value)
    {
        _values[key] = value;
        _changes[key] = false;
        SaveSoon();
        InsistOnSaving();
    }

    public static bool Has(string key) => _values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (!_values.Remove(key))
            return;
        _changes[key] = true;
        SaveSoon();
    }

    /// <summary>Loads a profile's settings. Changes are saved there from now on, at the latest when the program ends.</summary>
    public static void Open(string profileFolder)
    {
        Save();
        _changes.Clear();
        AppDomain.CurrentDomain.ProcessExit -= SaveAtExit;
        AppDomain.CurrentDomain.ProcessExit += SaveAtExit;
        try
        {
            _values = Read(Path.Combine(profileFolder, fileName), SharedFile.Read) ?? new(StringComparer.Ordinal);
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
        try
        {
            Directory.CreateDirectory(folder);
            using var turn = FileLock.TryTake(Path.Combine(folder, lockName)) ?? throw new IOException("Another game is saving its own.");
            SaveChanges(Path.Combine(folder, fileName));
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
        _changes.Clear();
        _saveTime = double.PositiveInfinity;
        _failedSaves = 0;
    }

    private static void SaveSoon() => _saveTime = Math.Min(_saveTime, Time.realtime + saveDelay);

    private static void SaveAtExit(object? sender, EventArgs arguments) => InsistOnSaving();

    private static void InsistOnSaving()
    {
        Save();
        for (int i = 1; i < maxTries && isDue; i++)
        {
            Thread.Sleep(_pause);
            Save();
        }
    }

    private static void SaveChanges(string file)
    {
        var stored = Read(file, File.ReadAllBytes) ?? _values;
        foreach (var (key, replaces) in _changes)
            if (!replaces && stored.TryGetValue(key, out var first))
                _values[key] = first;
            else if (_values.TryGetValue(key, out var value))
                stored[key] = value;
            else
                stored.Remove(key);
        OwnerFile.Write(file, JsonSerializer.Serialize(stored, _format)); // the device's secret is all that a login needs
        _changes.Clear();
    }

    /// <summary>Null when there is no file, or a damaged one.</summary>
    private static SortedDictionary<string, string>? Read(string file, Func<string, byte[]> readBytes)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            // Every start waits for this. A serializer needs 30 ms more, because the runtime compiles it first.
            using var document = JsonDocument.Parse(readBytes(file));
            var values = new SortedDictionary<string, string>(StringComparer.Ordinal);
            foreach (var value in document.RootElement.EnumerateObject())
                values[value.Name] = value.Value.GetString() ?? "";
            return values;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            File.Move(file, file + ".damaged", overwrite: true); // the next save would write over it
            Log.Warning("Damaged Settings Were Set Aside: " + exception.Message);
            return null;
        }
    }
}
