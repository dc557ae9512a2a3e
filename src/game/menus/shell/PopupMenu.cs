namespace Game;

/// <summary>
/// The pause popup of a match. It asks whether to self-destruct the tank, or without a tank whether to quit to the
/// menu. Meanwhile the match goes on, and the mouse is free.
/// </summary>
public sealed class PopupMenu : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;
    public Text title = null!;
    public Text sentence = null!;
    public LocalizedString selfDestructTitle = new();
    public LocalizedString quitToMenuTitle = new();

    /// <summary>Who wants to quit has to self-destruct first.</summary>
    public LocalizedString selfDestructSentence = new();

    /// <summary>The match goes on without whoever quits.</summary>
    public LocalizedString usualSentence = new();

    /// <summary>A host who quits alone ends the match for nobody else.</summary>
    public LocalizedString loneHostSentence = new();

    /// <summary>Warns a host that quitting ends the match for the other players.</summary>
    public LocalizedString hostSentence = new();

    public bool shown { get; private set; }

    private readonly LocalPlayerFollower _follower = new();
    private bool _initializedLockMode;
    private bool _selfDestruct;

    protected override void OnCreate() => _follower.Begin();

    protected override void OnRemove() => _follower.End();

    public void Show()
    {
        if (shown)
            return;
        shown = true;
        _initializedLockMode = Device.cursorConfined;
        Device.cursorConfined = false;
        _selfDestruct = _follower.tank != null;
        title.text = (_selfDestruct ? selfDestructTitle : quitToMenuTitle).text;
        sentence.text = GetSentence().text;
        tweenVisible.Show();
    }

    private LocalizedString GetSentence()
    {
        bool endsMatch = !_selfDestruct || Tutorial.Tutorial.instanceTutorialScene != null; // the training has a single life
        if (!endsMatch)
            return selfDestructSentence;
        if (NetworkTransportManager.state != NetworkTransportManagerState.Host)
            return usualSentence;
        return HasGuests() ? hostSentence : loneHostSentence;
    }

    /// <summary>Computer players belong to the host.</summary>
    private static bool HasGuests()
    {
        for (int i = 0; i < TankPlayer.playerCount; i++)
            if (!TankPlayer.GetPlayer(i).id.localOwner)
                return true;
        return false;
    }

    public void Hide()
    {
        if (!shown)
            return;
        shown = false;
        // If the tank was destroyed meanwhile, the next screen needs the free mouse.
        Device.cursorConfined |= _initializedLockMode && _follower.tank != null;
        tweenVisible.Hide();
    }

    public void OnYesClicked()
    {
        if (!_selfDestruct)
            MenuVariableUpdater.LoadMenu();
        else if (_follower.tank != null)
            _follower.controller!.SelfDestructTank();
        Hide();
    }

    public void OnNoClicked() => Hide();

    protected override void OnUpdate()
    {
        if (_selfDestruct && _follower.tank == null)
            Hide();
    }

    protected override void OnFocusChange(bool focused) => StartRoutine(FreePointerOfFocusedWindow());

    /// <summary>Frees the mouse one frame after the window got focus, because the tank's controller holds it then.</summary>
    private Steps FreePointerOfFocusedWindow()
    {
        yield return Wait.Frame;
        if (Input.focused && shown)
            Device.cursorConfined = false;
    }
}

/// <summary>Opens and closes the pause popup. The Escape key only opens it.</summary>
public sealed class MenuButton : Component
{
    public PopupMenu menu = null!;

    protected override void OnUpdate()
    {
        if (Input.GetKeyDown(Key.Escape) && Button.heldKey != Key.Escape) // which may skip an advert
            menu.Show();
    }

    public void OnClicked()
    {
        if (menu.shown)
            menu.Hide();
        else
            menu.Show();
    }
}
