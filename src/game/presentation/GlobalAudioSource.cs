namespace Game;

/// <summary>
/// A non-positional sound, such as an announcement. Each playback uses its own pooled source, which survives scene changes, and a
/// random pitch and volume.
/// </summary>
public sealed class GlobalAudioSource
{
    private const string holderName = "AmbientAudioSources";

    /// <summary>If null, nothing is played.</summary>
    public AudioClip? clip;
    public AudioGroup? mixerGroup;
    public FloatRange pitchRange = new(1, 1);
    public FloatRange volumeRange = new(1, 1);

    private static SceneObject? _holder;
    private static ObjectRecycler<PlayingAudioSource> _sources = null!;

    public void Play() => Play(this);

    public static void Play(GlobalAudioSource settings)
    {
        if (settings.clip == null)
            return;
        if (_holder == null)
        {
            _holder = new(holderName);
            Scenes.Keep(_holder);
            _sources = new();
        }
        TakeBackFinished();
        var playing = _sources.ActivateObject();
        if (playing.source == null)
            playing.source = _holder.AddComponent<AudioSource>();
        Start(playing.source, settings);
    }

    private static void Start(AudioSource source, GlobalAudioSource settings)
    {
        source.enabled = true;
        source.clip = settings.clip;
        source.outputGroup = settings.mixerGroup;
        source.pitch = settings.pitchRange.Lerp(Random.Value());
        source.volume = settings.volumeRange.Lerp(Random.Value());
        source.Play();
    }

    private static void TakeBackFinished()
    {
        for (var node = _sources.firstActiveNode; node != null; )
        {
            var playing = node.Value;
            node = node.Next;
            if (!playing.source.isPlaying)
                _sources.DeactivateObject(playing);
        }
    }

    /// <summary>A pooled audio source.</summary>
    private sealed class PlayingAudioSource : RecycleableObject<PlayingAudioSource>
    {
        public AudioSource source = null!;

        public override void OnDeactivate()
        {
            base.OnDeactivate();
            source.clip = null;
            source.enabled = false;
        }
    }
}

/// <summary>The same as an asset, for sounds that are used in several places.</summary>
public sealed class GlobalAudioSourceSettings : Asset
{
    public GlobalAudioSource settings = new();

    public void Play() => GlobalAudioSource.Play(settings);
}
