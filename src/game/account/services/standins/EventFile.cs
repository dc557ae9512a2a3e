/*
 * Takes events from callers, stamps them with the UTC time and appends each to a file as one line
 * of JSON. Add only puts an entry into a queue, so the caller does not wait for the disk. The
 * thread started by the constructor takes entries out in order, and is the only one that touches
 * the file. Dispose closes the queue and waits a limited time for that thread to empty it.
 */
using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;

namespace Game;

/// <summary>
/// Writes events as lines of JSON into a file of the profile, on a thread of its own. A full file is kept once, as ".old.jsonl".
/// </summary>
internal sealed class EventFile : IDisposable
{
    private const string extension = ".jsonl";
    private const string oldExtension = ".old.jsonl";
    /// <summary>
    /// Compared before a line is appended, so a file can end up longer than this by its last line.
    /// </summary>
    private const long maxLength = 1_000_000;
    private static readonly TimeSpan _longestEnd = TimeSpan.FromSeconds(1);

    private readonly string _folder;
    private readonly string _name;
    private readonly BlockingCollection<Entry> _waiting = [];
    private readonly Thread _writer;

    private readonly record struct Entry(DateTime time, string name, IReadOnlyDictionary<string, object>? values);

    /// <param name="name">Of the file, without its extension.</param>
    public EventFile(string folder, string name)
    {
        _folder = folder;
        _name = name;
        // As a background thread it cannot keep the process alive if a write hangs.
        _writer = new(Write) { IsBackground = true, Name = "Events of " + name };
        _writer.Start();
    }

    /// <summary>Writes what is left.</summary>
    public void Dispose()
    {
        // Ends the loop in Write once the entries still queued have been taken; without it, Join
        // would only run into its time limit.
        _waiting.CompleteAdding();
        _writer.Join(_longestEnd);
    }

    public void Add(string eventName, IReadOnlyDictionary<string, object>? values)
    {
        // Events that come after Dispose are dropped. The dictionary is read later, on the
        // writer's thread, so the caller must not change it after handing it over.
        if (!_waiting.IsAddingCompleted)
            _waiting.Add(new(UtcClock.now, eventName, values));
    }

    /// <summary>An event is lost while another program has the file. Only the first one is reported.</summary>
    private void Write()
    {
        bool failed = false;
        foreach (var entry in _waiting.GetConsumingEnumerable())
            try
            {
                // Caught for each entry, so that a failed write costs one event and the loop goes
                // on with the next.
                Append(entry);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                if (!failed)
                    MainThread.Post(() => Log.Warning("Event Not Written: " + exception.Message));
                failed = true;
            }
    }

    private void Append(Entry entry)
    {
        var path = Path.Combine(_folder, _name + extension);
        Directory.CreateDirectory(_folder);
        if (File.Exists(path) && new FileInfo(path).Length >= maxLength)
            File.Move(path, Path.Combine(_folder, _name + oldExtension), overwrite: true);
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
        // Read only after the inner using block has ended, because the writer holds text back
        // until it is flushed or disposed.
        return Encoding.UTF8.GetString(stream.ToArray());
    }
}
