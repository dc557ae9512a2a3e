namespace Game;

/// <summary>After the own tank has burst: says who did it, and lets the player look at that one for a while.</summary>
public sealed class SpectateKiller : Component
{
    /// <summary>First the player sees the own wreck.</summary>
    public float spectateKillerDelay = 2.5f;
    public KillerCard card = null!;
    public UI.ButtonLook continueButton = null!;

    private readonly LocalPlayerFollower _follower = new();
    private TankPlayer.TankPlayerReference _killer;
    private bool _continueClicked;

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
        _continueClicked = continueButton.isWaiting = false;
        _killer = info.player;
        card.Show(info, _follower.controller!.player);
        sceneObject.SetActive(true);
        StopRoutines();
        StartRoutine(DelayedSpectateKiller(_killer));
    }

    private Steps DelayedSpectateKiller(TankPlayer.TankPlayerReference killer)
    {
        yield return Wait.Seconds(spectateKillerDelay);
        _follower.controller?.player.SpectatePlayer(killer);
    }

    /// <summary>The player looks elsewhere, so it is time for the next life.</summary>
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

    /// <summary>For the button; it counts once a death.</summary>
    public void Continue()
    {
        if (_continueClicked)
            return;
        _continueClicked = continueButton.isWaiting = true;
        StopRoutines();
        _follower.controller?.player.SpectateBestTarget();
    }
}
