namespace Engine;

/// <summary>
/// Plays animation clips on its object and its children. A server advances the time but applies no poses, so game logic
/// must not depend on an animated transform.
/// </summary>
[CallOrder(update: 100)]
public class Animation : Component
{
    /// <summary>The default clip.</summary>
    public AnimationClip? clip;

    /// <summary>Further clips, played by name.</summary>
    public AnimationClip[] clips = [];
    public bool playOnStart;

    /// <summary>A playing clip has reached one of its events, also on a server.</summary>
    public event Action<string>? onClipEvent;

    private readonly List<AnimationState> _states = [];
    private readonly List<ClipBinding?> _bindings = []; // made when a pose is applied first, so never on a server

    public bool isPlaying
    {
        get
        {
            foreach (var state in _states)
                if (state.isPlaying)
                    return true;
            return false;
        }
    }

    /// <summary>The state of the clip of that name; null when there is no such clip.</summary>
    public AnimationState? this[string name]
    {
        get
        {
            foreach (var state in _states)
                if (state.clip.name == name)
                    return state;
            if (clip is not null && clip.name == name)
                return StateOf(clip);
            foreach (var further in clips)
                if (further.name == name)
                    return StateOf(further);
            return null;
        }
    }

    /// <summary>The default clip's state; null without one.</summary>
    public AnimationState? state => clip is null ? null : StateOf(clip);

    /// <summary>Compiles what sets the fields that this template's clips animate, on any thread. The first copy would be held up by it.</summary>
    public void Prepare()
    {
        foreach (var one in clip is null ? clips : [clip, .. clips])
            _ = new ClipBinding(this, one);
    }

    /// <summary>Plays the default clip from its beginning, unless it is playing.</summary>
    public void Play() => state?.Start();

    public void Play(string name) => this[name]?.Start();

    /// <summary>Stops and rewinds all clips; the pose stays.</summary>
    public void Stop()
    {
        foreach (var state in _states)
            state.Rewind();
    }

    /// <summary>Applies the pose of the enabled clips now; when none is enabled, that of the default clip.</summary>
    public void Sample()
    {
        bool any = false;
        for (int i = 0; i < _states.Count; i++)
            if (_states[i] is { enabled: true, weight: >= 0.5f })
            {
                any = true;
                Apply(i);
            }
        if (!any && state is { } first)
            Apply(_states.IndexOf(first));
    }

    protected internal override void OnEnable()
    {
        if (playOnStart)
            Play();
    }

    /// <summary>Sleeps while no clip plays, because an arena has hundreds of animations.</summary>
    protected internal override void OnUpdate()
    {
        for (int i = 0; i < _states.Count; i++)
        {
            var state = _states[i];
            if (!state.enabled)
                continue;
            if (Platform.graphics is not null)
            {
                Apply(i);
                if (!state.isPlaying)
                    state.enabled = false; // its last pose has just been applied
            }
            state.SendEvents(onClipEvent);
        }
        if (!needsUpdates)
            Sleep();
    }

    private bool needsUpdates
    {
        get
        {
            foreach (var state in _states)
                if (state.isPlaying || (state.enabled && Platform.graphics is not null))
                    return true;
            return false;
        }
    }

    /// <summary>A state was changed, so its clip may play.</summary>
    internal void OnStateChanged() => Wake();

    private protected AnimationState StateOf(AnimationClip wanted)
    {
        foreach (var known in _states)
            if (ReferenceEquals(known.clip, wanted))
                return known;
        var made = new AnimationState(this, wanted);
        _states.Add(made);
        _bindings.Add(null);
        return made;
    }

    private void Apply(int index) => (_bindings[index] ??= new(this, _states[index].clip)).Apply(_states[index].curveTime);
}
