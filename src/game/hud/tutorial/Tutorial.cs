using System.Numerics;
using Social;

namespace Game.Tutorial;

/// <summary>
/// Messages that lead through one lesson. Each tutorial derives a group with its own conditions on the state of the game.
/// </summary>
public abstract class TutorialMessageGroup
{
    public TutorialMessage[] messages = [];

    /// <summary>Once chosen, the group stays until the player has passed all of its messages.</summary>
    public bool forceFinishMessages;

    public abstract bool conditionsMet { get; }
}

/// <typeparam name="T">The conditions that the group can have.</typeparam>
public abstract class TutorialMessageGroup<T> : TutorialMessageGroup
    where T : struct, Enum
{
    /// <summary>All must hold.</summary>
    public T[] conditions = [];

    public override bool conditionsMet
    {
        get
        {
            foreach (T condition in conditions)
                if (!IsMet(condition))
                    return false;
            return true;
        }
    }

    protected abstract bool IsMet(T condition);
}

/// <summary>The base of all tutorials. One runs at a time; other screens follow its messages.</summary>
public abstract class Tutorial : Component
{
    /// <summary>Covers the screen behind messages that ask for it.</summary>
    public SceneObject backgroundDim = null!;

    /// <summary>The window in the dim, which frames the element that the message is about.</summary>
    public RectTransform dimCutout = null!;

    /// <summary>The arena of the training.</summary>
    public string tutorialScene = "";

    /// <summary>Carries the new message; null when there is none.</summary>
    public static event Action<TutorialMessage?>? onMessageChanged;

    /// <summary>What the message is about; null when it is about nothing on the screen.</summary>
    public static IDimCutoutProvider? cutoutProvider { get; set; }

    public static TutorialMessage? currentInstanceMessage => _instance.OrNull()?.currentMessage;
    public static string? instanceTutorialScene => _instance.OrNull()?.tutorialScene;

    public abstract TutorialMessage? currentMessage { get; }

    protected bool isInstance => ReferenceEquals(_instance, this);

    private static Tutorial? _instance;

    protected override void OnCreate()
    {
        if (_instance != null)
        {
            SceneObject.Destroy(sceneObject);
            return;
        }
        _instance = this;
        backgroundDim.SetActive(false);
    }

    protected override void OnRemove()
    {
        if (!isInstance)
            return;
        _instance = null;
        cutoutProvider = null;
        RaiseMessageChanged(null);
    }

    /// <summary>The player has done what the message asked for.</summary>
    public abstract void AdvanceMessage();

    /// <summary>Advances the running tutorial, if there is one.</summary>
    public static void AdvanceInstanceMessage() => _instance.OrNull()?.AdvanceMessage();

    /// <summary>Opens a window when no message is left: under the dim of the tutorial it could not be closed.</summary>
    /// <param name="window">If it is gone by then, nothing happens.</param>
    public static void OpenWhenSilent(Component window, Action open) => RoutineHelper.StartRoutineOnInstance(WaitForSilence(window, open));

    private static Steps WaitForSilence(Component window, Action open)
    {
        do yield return Wait.Frame;
        while (window != null && currentInstanceMessage is not null);
        if (window != null)
            open();
    }

    protected static void RaiseMessageChanged(TutorialMessage? message) => Events.Raise(onMessageChanged, message);

    /// <summary>
    /// Places the window. While the element of a message is hidden there is neither window nor dim, which would lock the player out.
    /// </summary>
    protected void ShowDim()
    {
        bool hasTarget = cutoutProvider is not null;
        bool isTargetShown = cutoutProvider is { transform: var target } && target != null && target.sceneObject.activeInHierarchy;
        if (isTargetShown)
            PlaceCutout(cutoutProvider!);
        SetActive(dimCutout.sceneObject, isTargetShown);
        SetActive(backgroundDim, currentMessage is { dimBackground: true } && isTargetShown == hasTarget);
    }

    protected static void SetActive(SceneObject target, bool active)
    {
        if (target.activeSelf != active)
            target.SetActive(active);
    }

    private void PlaceCutout(IDimCutoutProvider provider)
    {
        var place = provider.transform.position;
        if (provider.canvas is { } canvas)
            place = canvas.ToLocal(place);
        dimCutout.anchoredPosition = place.AsVector2() + provider.cutoutRect.center;
        dimCutout.sizeDelta = provider.cutoutRect.size;
    }
}

/// <summary>Runs a tutorial: every frame it shows the first group of messages whose conditions hold.</summary>
public abstract class Tutorial<T> : Tutorial
    where T : TutorialMessageGroup
{
    /// <summary>The groups, the most urgent first.</summary>
    public T[] conditions = [];
    public Transform messageBox = null!;
    public Text messageText = null!;

    private const float boxDuration = 0.1f;

    private int _conditionIndex = -1; // the chosen group; -1 for none
    private int _messageIndex = -1; // past the last message when the player has done all
    private Tweening.TweenReference _boxHideReference;
    private Tweening.TweenReference _boxShowReference;

    public override TutorialMessage? currentMessage =>
        group is { messages: { Length: > 0 } messages } ? messages[Math.Clamp(_messageIndex, 0, messages.Length - 1)] : null;

    private T? group => _conditionIndex >= 0 && _conditionIndex < conditions.Length ? conditions[_conditionIndex] : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        messageBox.localScale = default;
        messageBox.sceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (!isInstance || !SocialUser.localUser.loggedIn)
            return;
        ShowDim();
        if (group is { forceFinishMessages: true } unfinished && _messageIndex < unfinished.messages.Length && !IsOutdated(unfinished))
            return;
        int chosen = FindGroup();
        if (chosen != _conditionIndex)
            ChooseGroup(chosen);
    }

    public override void AdvanceMessage() => SetMessageIndex(_messageIndex + 1);

    /// <summary>Returns to the first message of the group.</summary>
    public void ResetMessageIndex() => SetMessageIndex(0);

    public virtual void LogTerms(IDictionary<string, string> terms)
    {
        if (!sceneObject.activeInHierarchy)
            return;
        foreach (var condition in conditions)
        foreach (var message in condition.messages)
            message.LogTerms(terms);
    }

    /// <summary>The player can no longer do what the rest of the group asks for.</summary>
    protected virtual bool IsOutdated(T unfinished) => false;

    private int FindGroup()
    {
        for (int i = 0; i < conditions.Length; i++)
            if (conditions[i].conditionsMet)
                return i;
        return -1;
    }

    private void ChooseGroup(int chosen)
    {
        _conditionIndex = chosen;
        _messageIndex = 0;
        if (chosen >= 0)
            ChangeMessage();
        else
            EndMessages();
    }

    private void SetMessageIndex(int index)
    {
        if (group == null)
            return;
        var before = currentMessage;
        _messageIndex = index;
        if (!ReferenceEquals(currentMessage, before))
            ChangeMessage();
    }

    /// <summary>No group fits: the screen is free until one does.</summary>
    private void EndMessages()
    {
        cutoutProvider = null;
        ShowDim();
        _boxHideReference.Stop(complete: false);
        _boxShowReference.Stop(complete: false);
        messageBox.localScale = default;
        messageBox.sceneObject.SetActive(false);
        RaiseMessageChanged(null);
    }

    private void ChangeMessage()
    {
        cutoutProvider = null; // the listeners set it again
        ShowDim();
        if (!messageBox.sceneObject.activeSelf)
            ShowMessageBox();
        else if (!_boxHideReference.active)
            HideMessageBox();
        var message = currentMessage;
        if (message is { analyticsEvent: not "" })
            Engine.Analytics.Send("Tutorial_" + message.analyticsEvent);
        RaiseMessageChanged(message);
    }

    /// <summary>The box shrinks away, and comes back with the message that is current by then.</summary>
    private void HideMessageBox()
    {
        _boxShowReference.Stop(complete: false);
        var tween = Tweening.ScaleTo(messageBox, boxDuration, default, easeFunction: TweenEasing.Quadratic.EaseIn);
        tween.SetCompletionHandler(ShowMessageBox);
        _boxHideReference = tween.GetReference();
    }

    private void ShowMessageBox()
    {
        var text = currentMessage?.localizedMessage;
        messageBox.sceneObject.SetActive(!string.IsNullOrEmpty(text));
        if (string.IsNullOrEmpty(text))
            return;
        messageText.text = text;
        _boxShowReference = Tweening
            .ScaleTo(messageBox, boxDuration, Vector3.One, easeFunction: TweenEasing.Quadratic.EaseOut)
            .GetReference();
    }
}
