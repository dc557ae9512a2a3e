/*
 * Keeps its scene object off until the player's tank is hit. A hit stores the time and switches
 * the object on; OnUpdate then fades it out and switches it off at zero. The tank's event calls
 * OnTankDamaged directly, so hits arrive while the object is off.
 */
namespace Game.UI.HUD;

/// <summary>Flashes the screen whenever the player's tank is damaged.</summary>
public sealed class TankDamageEffect : Component
{
    public CanvasGroup canvasGroup = null!;
    public float effectDuration = 0.5f;
    public GlobalAudioSourceSettings? damagedAudioSource;

    private const float soundInterval = 0.2f; // abilities do damage many times a second

    private readonly LocalPlayerFollower _player = new();
    private double _damageTime;
    /// <summary>
    /// Negative infinity lets the first hit sound at once.
    /// </summary>
    private double _soundTime = double.NegativeInfinity;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _player.onTankAdded = OnTankAdded;
        _player.onTankRemoved = OnTankRemoved;
        _player.Begin();
    }

    protected override void OnUpdate()
    {
        // Falls linearly: with a duration of 0.5, alpha is 0.75 after 0.125 seconds.
        canvasGroup.alpha = MathF.Max(0, 1 - (float)(Time.time - _damageTime) / effectDuration);
        if (canvasGroup.alpha == 0)
            sceneObject.SetActive(false);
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
        PlaySound();
        _damageTime = Time.time;
        canvasGroup.alpha = 1;
        sceneObject.SetActive(true);
    }

    private void PlaySound()
    {
        // A silent hit leaves _soundTime alone, so steady damage still sounds up to five times a
        // second.
        if (Time.time < _soundTime + soundInterval)
            return;
        _soundTime = Time.time;
        damagedAudioSource?.Play();
    }
}
