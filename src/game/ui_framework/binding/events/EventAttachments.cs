namespace UIDesigner;

/// <summary>Calls methods of components whenever an event is sent, as to play a sound or a clip.</summary>
public sealed class EventCallAttachment : Component
{
    public SceneEvent onSent = new();

    [Authored]
    private EventReference _event = new();

    protected override void OnCreate() => _event.AddListener(onSent.Invoke);

    protected override void OnRemove() => _event.RemoveListener(onSent.Invoke);
}

/// <summary>Sends an event when a clip of the animation on the same object reaches its event of some name.</summary>
public sealed class ClipEventAttachment : Component
{
    /// <summary>The name in the clip.</summary>
    public string clipEvent = "";

    [Authored]
    private EventReference _event = new();

    private Animation? _animation;

    protected override void OnCreate()
    {
        _animation = GetComponent<Animation>();
        if (_animation is not null)
            _animation.onClipEvent += OnClipEvent;
    }

    protected override void OnRemove()
    {
        if (_animation is not null)
            _animation.onClipEvent -= OnClipEvent;
    }

    private void OnClipEvent(string name)
    {
        if (name == clipEvent)
            _event.Send();
    }
}
