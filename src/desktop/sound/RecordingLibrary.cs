using System.Runtime.CompilerServices;
using Engine.Sounds;

namespace Desktop;

/// <summary>Cache of synthesised sounds. Each is made once, in the background.</summary>
internal sealed class RecordingLibrary
{
    private sealed record Made(int version, Task<Recording?> recording);

    private readonly ConditionalWeakTable<AudioClip, Made> _made = [];

    /// <summary>Queues sounds, short ones first: music may start a moment later.</summary>
    public void Prepare(IEnumerable<AudioClip> clips)
    {
        foreach (var clip in clips.OrderBy(static clip => clip.length))
            Get(clip);
    }

    /// <summary>Completes when the sound is synthesised; null for a silent one.</summary>
    public Task<Recording?> Get(AudioClip clip) =>
        _made.TryGetValue(clip, out var known) && known.version == clip.version ? known.recording : Make(clip);

    private Task<Recording?> Make(AudioClip clip)
    {
        var made = new Made(clip.version, Task.Run(() => Record(clip)));
        _made.AddOrUpdate(clip, made);
        return made.recording;
    }

    private static Recording? Record(AudioClip clip)
    {
        try
        {
            return clip.Record();
        }
        catch (Exception exception)
        {
            Log.Error($"Sound Cannot Be Made: {clip.name}: {exception}");
            return null;
        }
    }
}
