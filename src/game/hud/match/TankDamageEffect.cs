namespace Game.UI.HUD;

/// <summary>The screen flashes whenever the player's tank is hurt.</summary>
public sealed class TankDamageEffect : Component
{
    public CanvasGroup canvasGroup = null!;
    public float effectDuration = 0.5f;
    public GlobalAudioSourceSettings? damagedAudioSource;

    private readonly LocalPlayerFollower _player = new();
    private Routine? _fade;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _player.onTankAdded = OnTankAdded;
        _player.onTankRemoved = OnTankRemoved;
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank)
    {
        canvasGroup.alpha = 1;
        tank.onDamaged += OnTankDamaged;
    }

    private void OnTankRemoved(PlayerTank tank) => tank.onDamaged -= OnTankDamaged;

    private void OnTankDamaged()
    {
        damagedAudioSource?.Play();
        sceneObject.SetActive(true);
        StopRoutine(_fade);
        _fade = StartRoutine(Fade());
    }

    private Steps Fade()
    {
        for (float timeLeft = effectDuration; timeLeft > 0; timeLeft -= Time.deltaTime)
        {
            canvasGroup.alpha = timeLeft / effectDuration;
            yield return Wait.Frame;
        }
        canvasGroup.alpha = 0;
        sceneObject.SetActive(false);
    }
}
