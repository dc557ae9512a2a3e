namespace UIDesigner;

public enum ActivationAction
{
    None,
    Activate,
    Deactivate,
}

/// <summary>Plays several state tweens together, and may show or hide its object with them.</summary>
public abstract class StateTweenCollection : Component
{
    [Authored]
    private StateTweenReference[] _stateTweenReferences = [];

    [Authored]
    private EventReference _tweenFinishedEvent = new();

    [Authored]
    private ActivationAction _activationAction;

    private int _count;
    private int _play;

    /// <summary>A tween that another one stops leaves the collection without an end.</summary>
    public void Tween()
    {
        if (_activationAction == ActivationAction.Activate)
            sceneObject.SetActive(true);
        _count = 0;
        int play = ++_play;
        foreach (var reference in _stateTweenReferences)
            reference.Tween(() => OnTweenCompleted(play));
    }

    public void Snap()
    {
        foreach (var reference in _stateTweenReferences)
            reference.Snap();
        if (_activationAction != ActivationAction.None)
            sceneObject.SetActive(_activationAction == ActivationAction.Activate);
    }

    private void OnTweenCompleted(int play)
    {
        if (this == null || play != _play || ++_count < _stateTweenReferences.Length)
            return;
        if (_activationAction == ActivationAction.Deactivate)
            sceneObject.SetActive(false);
        _tweenFinishedEvent.Send();
    }
}

/// <summary>Plays whenever a value becomes true, or false with "inverse".</summary>
public sealed class StateTweenOnBoolValue : StateTweenCollection
{
    [Authored]
    private BoolProviderReference _value = new();

    [Authored]
    private bool _inverse;

    private bool isMet => _value.value != _inverse;

    /// <summary>The routine runs elsewhere, because this object may be inactive.</summary>
    protected override void OnStart() => RoutineHelper.StartRoutineOnInstance(BeginAtEndOfFrame());

    protected override void OnRemove() => _value.RemoveValueChangedListener(OnValueChanged);

    private Steps BeginAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        if (this == null)
            yield break;
        _value.AddValueChangedListener(OnValueChanged, false);
        if (isMet)
            Snap();
    }

    private void OnValueChanged()
    {
        if (isMet)
            Tween();
    }
}

/// <summary>Plays whenever an event is sent.</summary>
public sealed class StateTweenOnEvent : StateTweenCollection
{
    [Authored]
    private EventReference _triggerEvent = new();

    protected override void OnCreate() => _triggerEvent.AddListener(Tween);

    protected override void OnRemove() => _triggerEvent.RemoveListener(Tween);
}
