namespace Game;

/// <summary>Part of an element that changes with the message of the tutorial, and that the message may point at.</summary>
public abstract class TutorialMessageListener : Component, IDimCutoutProvider
{
    /// <summary>The messages that the element belongs to.</summary>
    public TutorialMessage[] messages = [];

    /// <summary>Whether its messages point at it.</summary>
    public bool dimCutoutActive;
    public Rect dimCutoutRect;

    /// <summary>Seconds until its message points at it, such as for an element that first moves into place.</summary>
    public float dimCutoutRectDelay;

    /// <summary>Its message is shown, or there is no message at all.</summary>
    public bool messageSelected { get; private set; } = true;

    public virtual Rect cutoutRect => dimCutoutRect;
    public virtual RectTransform? canvas { get; private set; }

    protected override void OnCreate()
    {
        canvas = sceneObject.GetComponentInParent<Canvas>()?.transform as RectTransform;
        Tutorial.Tutorial.onMessageChanged += OnMessageChanged;
    }

    protected override void OnRemove() => Tutorial.Tutorial.onMessageChanged -= OnMessageChanged;

    protected override void OnEditorDraw()
    {
        if (!dimCutoutActive)
            return;
        EditorView.space = transform.worldMatrix;
        EditorView.DrawBox(new(dimCutoutRect.center, 0), new(dimCutoutRect.size, 0));
    }

    protected abstract void OnMessageSelectedChanged();

    private void OnMessageChanged(TutorialMessage? message)
    {
        messageSelected = message is null || Array.IndexOf(messages, message) >= 0;
        OnMessageSelectedChanged(); // first, because an inactive object cannot wait
        if (dimCutoutRectDelay <= 0)
            TryProvideCutout();
        else if (messageSelected && dimCutoutActive && message is not null)
            StartRoutine(ProvideCutoutLater());
    }

    private Steps ProvideCutoutLater()
    {
        yield return Wait.Seconds(dimCutoutRectDelay);
        TryProvideCutout();
    }

    private void TryProvideCutout()
    {
        if (messageSelected && dimCutoutActive && Tutorial.Tutorial.currentInstanceMessage is not null)
            Tutorial.Tutorial.cutoutProvider = this;
    }
}

/// <summary>Shows its object only with its messages. Without messages it hides the object during the tutorial.</summary>
public sealed class TutorialMessageActivateListener : TutorialMessageListener
{
    protected override void OnMessageSelectedChanged() => sceneObject.SetActive(messageSelected);
}

/// <summary>Enables the control on its object only with its messages.</summary>
public sealed class TutorialMessageInteractibleListener : TutorialMessageListener
{
    private Selectable? _selectable;

    protected override void OnCreate()
    {
        base.OnCreate();
        _selectable = GetComponent<Selectable>();
    }

    protected override void OnMessageSelectedChanged()
    {
        if (_selectable != null)
            _selectable.interactable = messageSelected;
    }
}
