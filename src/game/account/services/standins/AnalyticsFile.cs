using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;

namespace Game;

/// <summary>
/// Stands in for the services that collect analytics: writes each event as a line of JSON into a file of the profile. Nothing leaves
/// the machine.
/// </summary>
public sealed class AnalyticsFile : IAttributionService, IDisposable
{
    private const string fileName = "analytics.jsonl";
    private const string oldFileName = "analytics.old.jsonl";
    private const long maxLength = 1_000_000;
    private static readonly TimeSpan _longestEnd = TimeSpan.FromSeconds(1);

    private readonly string _folder;
    private readonly BlockingCollection<Entry> _waiting = [];
    private readonly Thread _writer;

    private readonly record struct Entry(DateTime time, string name, IReadOnlyDictionary<string, object>? values);

    public AnalyticsFile(string folder)
    {
        _folder = folder;
        _writer = new(Write) { IsBackground = true, Name = "Analytics" };
        _writer.Start();
        Engine.Analytics.onEvent += Add;
    }

    /// <summary>Writes what is left.</summary>
    public void Dispose()
    {
        Engine.Analytics.onEvent -= Add;
        _waiting.CompleteAdding();
        _writer.Join(_longestEnd);
    }

    public void SetAppId(string id) => AddCall("SetAppId", id);

    public void SetLogLevel(AttributionLogLevel level) => AddCall("SetLogLevel", level.ToString());

    public void Start() => Add("Attribution.Start", null);

    public void SetIdentityLinks(IReadOnlyDictionary<string, string> links) =>
        Add("Attribution.SetIdentityLinks", links.ToDictionary(static link => link.Key, static link => (object)link.Value));

    private void AddCall(string call, string value) => Add("Attribution." + call, new Dictionary<string, object> { ["Value"] = value });

    private void Add(string name, IReadOnlyDictionary<string, object>? values)
    {
        if (!_waiting.IsAddingCompleted)
            _waiting.Add(new(UtcClock.now, name, values));
    }

    private void Write()
    {
        foreach (var entry in _waiting.GetConsumingEnumerable())
            try
            {
                Append(entry);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                MainThread.Post(() => Log.Warning("Analytics Not Written: " + exception.Message));
                return;
            }
    }

    private void Append(Entry entry)
    {
        var path = Path.Combine(_folder, fileName);
        Directory.CreateDirectory(_folder);
        if (File.Exists(path) && new FileInfo(path).Length >= maxLength)
            File.Move(path, Path.Combine(_folder, oldFileName), overwrite: true);
        File.AppendAllText(path, Serialize(entry) + "\n");
    }

    private static string Serialize(Entry entry)
    {
        using var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream))
        {
            writer.WriteStartObject();
            writer.WriteString("Time", entry.time);
            writer.WriteString("Event", entry.name);
            foreach (var (key, value) in entry.values ?? new Dictionary<string, object>())
            {
                writer.WritePropertyName(key);
                JsonSerializer.Serialize(writer, value);
            }
            writer.WriteEndObject();
        }
        return Encoding.UTF8.GetString(stream.ToArray());
    }
}
