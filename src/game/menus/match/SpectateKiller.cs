namespace Game;

/// <summary>The screen after the player's death: shows who destroyed the tank, and then spectates the killer. In the training the menu follows.</summary>
public sealed class SpectateKiller : Component
{
    /// <summary>Seconds for which the player sees the wreck first.</summary>
    public float spectateKillerDelay = 2.5f;
    public KillerCard card = null!;
    public Button continueButton = null!;
    public UI.ButtonLook continueLook = null!;

    /// <summary>Until then the button is off, or whoever hammers its key while dying would not see the killer.</summary>
    private const float continueDelay = 0.8f;

    private readonly LocalPlayerFollower _follower = new();
    private TankPlayer.TankPlayerReference _killer;
    private bool _continueClicked;

    private static bool isTraining => Tutorial.Tutorial.currentInstanceMessage is not null;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _follower.onControllerAdded = OnControllerAdded;
        _follower.onControllerRemoved = OnControllerRemoved;
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    private void OnControllerAdded(TankPlayerController controller)
    {
        controller.player.onTankDestroyedByPlayer += OnTankDestroyedByPlayer;
        controller.player.onSpectateTargetChanged += OnPlayerSpectateTargetChanged;
    }

    private void OnControllerRemoved(TankPlayerController controller)
    {
        controller.player.onTankDestroyedByPlayer -= OnTankDestroyedByPlayer;
        controller.player.onSpectateTargetChanged -= OnPlayerSpectateTargetChanged;
    }

    private void OnTankDestroyedByPlayer(DestroyedPlayerTankInfo info)
    {
        _continueClicked = continueLook.isWaiting = false;
        continueButton.interactable = false;
        _killer = info.player;
        card.Show(info, _follower.controller!.player);
        sceneObject.SetActive(true);
        StopRoutines();
        StartRoutine(DelayedSpectateKiller(_killer));
    }

    private Steps DelayedSpectateKiller(TankPlayer.TankPlayerReference killer)
    {
        yield return Wait.Seconds(continueDelay);
        continueButton.interactable = true;
        yield return Wait.Seconds(spectateKillerDelay - continueDelay);
        if (isTraining)
            MenuVariableUpdater.LoadMenu();
        else
            _follower.controller?.player.SpectatePlayer(killer);
    }

    /// <summary>Hides the screen when the player spectates anybody but the killer.</summary>
    private void OnPlayerSpectateTargetChanged(ISpectateTarget? target)
    {
        if (target != null && !(target is TankPlayer watched && _killer == watched))
            Hide();
    }

    public void Hide()
    {
        _killer = default;
        sceneObject.SetActive(false); // which also ends the routine
    }

    /// <summary>Called by the button. Only the first click after each death counts.</summary>
    public void Continue()
    {
        if (_continueClicked)
            return;
        _continueClicked = continueLook.isWaiting = true;
        StopRoutines();
        if (isTraining)
            MenuVariableUpdater.LoadMenu();
        else
            _follower.controller?.player.SpectateBestTarget();
    }
}
