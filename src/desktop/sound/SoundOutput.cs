using System.Numerics;

namespace Desktop;

/// <summary>Plays the game's audio sources: sets each one's volume and stereo panning.</summary>
public sealed class SoundOutput : ISoundOutput, IDisposable
{
    /// <summary>Up to this distance, in units, a sound has its full volume.</summary>
    private const float near = 8;

    /// <summary>From this distance on, in units, a sound is silent.</summary>
    private const float far = 48;

    /// <summary>What is this near, in units along the floor, belongs to the tank that the player drives.</summary>
    private const float own = 1.6f;
    private const float widestSide = 0.8f;
    private const float middle = 1.41421356f;
    private const float mostVaried = 0.03f;
    private const float stopTime = 0.01f;
    private const float fadeTime = 0.25f;

    /// <summary>A source that was started. Its voice is null while its sound is still being synthesised.</summary>
    private sealed class Playing
    {
        public AudioSource source = null!;
        public AudioClip clip = null!;
        public float delay;

        /// <summary>A random pitch factor, so that repeated sounds differ a little.</summary>
        public float variation;

        /// <summary>When its sound starts, or should have started; unknown until the end of the frame.</summary>
        public double? start;
        public MixedVoice? voice;
    }

    internal readonly RecordingLibrary library = new();
    private readonly RandomGenerator _random = new(1); // its own generator, so that sound does not change the game's random numbers
    private readonly Mixer _mixer;
    private readonly SoundDevice? _device;
    private readonly List<Playing> _playing = [];
    private readonly Stack<Playing> _unused = [];
    private readonly Stack<MixedVoice> _voices = [];
    private readonly List<MixedVoice> _fading = [];

    /// <summary>Opens the output; null on a machine without sound.</summary>
    public static SoundOutput? Open()
    {
        var mixer = new Mixer();
        if (SoundDevice.Open(mixer) is not { } device)
            return null;
        var output = new SoundOutput(mixer, device);
        output.library.Prepare(Resources.LoadAll<AudioClip>());
        return output;
    }

    internal SoundOutput(Mixer mixer, SoundDevice? device = null)
    {
        _mixer = mixer;
        _device = device;
    }

    public void Dispose() => _device?.Dispose();

    public void Play(AudioSource source, float delay)
    {
        Stop(source);
        if (source.clip is not { } clip)
            return;
        var playing = _unused.TryPop(out var used) ? used : new();
        playing.variation = 1 + (source is { spatialBlend: > 0, loop: false } ? _random.Range(-mostVaried, mostVaried) : 0);
        playing.source = source;
        playing.clip = clip;
        playing.delay = delay;
        playing.start = null;
        playing.voice = null;
        _playing.Add(playing);
    }

    public void Stop(AudioSource source) => End(source, stopTime);

    public void FadeOut(AudioSource source) => End(source, fadeTime);

    public void Update()
    {
        for (int i = _fading.Count - 1; i >= 0; i--)
        {
            if (!_fading[i].isOver)
                continue;
            _voices.Push(_fading[i]);
            _fading.RemoveAt(i);
        }
        for (int i = _playing.Count - 1; i >= 0; i--)
        {
            var playing = _playing[i];
            if (playing.voice is null && !Begin(playing))
            {
                Forget(i);
                continue;
            }
            if (playing.voice is { } voice)
                Follow(playing, voice);
            if (playing.voice is { isOver: true })
                Forget(i);
        }
    }

    /// <summary>Starts a voice; false when the sound is silent.</summary>
    private bool Begin(Playing playing)
    {
        double now = Time.realtime,
            delay = (playing.start ??= now + playing.delay) - now;
        var made = library.Get(playing.clip);
        if (!made.IsCompleted)
            return true;
        if (made.Result is not { } recording || (!playing.source.loop && -delay > playing.clip.length))
            return false;
        var voice = _voices.TryPop(out var used) ? used : new();
        Follow(playing, voice);
        voice.Begin(recording, delay);
        _mixer.Add(playing.voice = voice);
        return true;
    }

    private void End(AudioSource source, float seconds)
    {
        for (int i = _playing.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(_playing[i].source, source))
                continue;
            if (_playing[i].voice is { } voice)
                voice.fade = seconds;
            Forget(i);
        }
    }

    private void Forget(int index)
    {
        var playing = _playing[index];
        if (playing.voice is { } voice)
            _fading.Add(voice);
        playing.source = null!;
        playing.clip = null!;
        playing.voice = null;
        _unused.Push(playing);
        _playing.RemoveAt(index);
    }

    private static void Follow(Playing playing, MixedVoice voice)
    {
        var source = playing.source;
        voice.isOwn = true;
        float volume = MathF.Max(0, source.volume * AudioListener.volume * AudioListener.fade * (source.outputGroup?.volume ?? 1)),
            side = 0;
        if (source.spatialBlend > 0 && AudioListener.current is { } ear)
        {
            var way = source.transform.position - ear.transform.position;
            voice.isOwn = way.AsVector2().LengthSquared() < own * own;
            float distance = way.Length();
            volume *= 1 + (Weaken(distance) - 1) * source.spatialBlend;
            side = Vector3.Dot(way, ear.transform.right) / (distance + near) * widestSide * source.spatialBlend;
        }
        var (right, left) = MathF.SinCos((side + 1) * MathF.PI / 4);
        voice.left = left * middle * volume;
        voice.right = right * middle * volume;
        voice.pace = MathF.Max(0, source.pitch) * playing.variation; // a negative pitch would read before the recording's start
        voice.loop = source.loop;
    }

    private static float Weaken(float distance)
    {
        if (distance <= near)
            return 1;
        float left = MathF.Max(0, 1 - (distance - near) / (far - near));
        return near / distance * left;
    }
}
