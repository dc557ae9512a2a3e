using System.Numerics;

namespace Desktop;

/// <summary>Makes the game's sources heard: what sounds how loud, and on which side.</summary>
public sealed class SoundOutput : ISoundOutput, IDisposable
{
    /// <summary>Up to here a sound is as loud as it gets, in units; beyond the last one nobody hears it.</summary>
    private const float near = 8;
    private const float far = 48;
    private const float widestSide = 0.8f;
    private const float middle = 1.41421356f;
    private const float mostVaried = 0.03f;
    private const float stopTime = 0.01f;
    private const float fadeTime = 0.25f;

    /// <summary>A source that was started. Without a voice its sound is still being made.</summary>
    private sealed class Playing
    {
        public AudioSource source = null!;
        public AudioClip clip = null!;
        public float delay;

        /// <summary>A little higher or lower each time: no two shots are quite alike.</summary>
        public float variation;

        /// <summary>When its sound begins, or should have begun; unknown until the frame is complete.</summary>
        public double? start;
        public MixedVoice? voice;
    }

    internal readonly RecordingLibrary library = new();
    private readonly RandomGenerator _random = new(1); // one of its own: what is heard must not change the game
    private readonly Mixer _mixer;
    private readonly SoundDevice? _device;
    private readonly List<Playing> _playing = [];
    private readonly Stack<Playing> _unused = [];
    private readonly Stack<MixedVoice> _voices = [];
    private readonly List<MixedVoice> _fading = [];

    /// <summary>Null on a machine without sound.</summary>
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

    /// <summary>False when there is nothing to be heard.</summary>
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
        float volume = MathF.Max(0, source.volume * AudioListener.volume * AudioListener.fade * (source.outputGroup?.volume ?? 1)),
            side = 0;
        if (source.spatialBlend > 0 && AudioListener.current is { } ear)
        {
            var way = source.transform.position - ear.transform.position;
            float distance = way.Length();
            volume *= 1 + (Weaken(distance) - 1) * source.spatialBlend;
            side = Vector3.Dot(way, ear.transform.right) / (distance + near) * widestSide * source.spatialBlend;
        }
        var (right, left) = MathF.SinCos((side + 1) * MathF.PI / 4);
        voice.left = left * middle * volume;
        voice.right = right * middle * volume;
        voice.pace = MathF.Max(0, source.pitch) * playing.variation;
        voice.loop = source.loop; // backwards it would leave its recording
    }

    private static float Weaken(float distance)
    {
        if (distance <= near)
            return 1;
        float left = MathF.Max(0, 1 - (distance - near) / (far - near));
        return near / distance * left;
    }
}
