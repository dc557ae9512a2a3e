using System.Runtime.CompilerServices;
using Engine.Sounds;

namespace Desktop;

/// <summary>Makes sounds from their recipes, each once and in the background.</summary>
internal sealed class RecordingLibrary
{
    private sealed record Made(int version, Task<Recording?> recording);

    private readonly ConditionalWeakTable<AudioClip, Made> _made = [];

    /// <summary>The short ones come first: music may begin a moment later.</summary>
    public void Prepare(IEnumerable<AudioClip> clips)
    {
        foreach (var clip in clips.OrderBy(static clip => clip.length))
            Get(clip);
    }

    /// <summary>Done only when the sound is finished; null for one that is silent.</summary>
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
