/*
 * Follows the local player's tank and plays its overlay between the tank's two level-up events.
 * The start event turns on the overlay camera, shows the background and title, and animates the
 * stars and the health bar from the old level to the next. The messages about health and weapons
 * appear only if the new level brings such a gain. The end event hides the pieces, but the camera
 * stays on until the background has finished hiding.
 */
using UIDesigner;

namespace Game.UI.HUD;

/// <summary>
/// Celebrates a level-up of the player's tank: dims the match, and shows the tank above it with its new star and what it gains.
/// </summary>
public sealed class TankLevelUpOverlay : Component, ILocalizedObject
{
    /// <summary>Draws the tank over the dimmed match.</summary>
    public Camera overlayCamera = null!;
    public Text titleText = null!;
    public TankLevelUpOverlayStars stars = null!;
    public TweenVisible background = null!;
    public TweenVisible title = null!;
    public TweenVisible healthIncreaseMessage = null!;
    public TweenVisible weaponUpgradeMessage = null!;
    public TankLevelUpOverlayHealthBar healthBar = null!;

    /// <summary>How much health the tank gains, such as "+40".</summary>
    public Text? healthIncreaseText;

    /// <summary>{0} is the new number of stars.</summary>
    public LocalizedString starTankString = new();
    public GlobalAudioSourceSettings? startedAudioSource;

    private readonly LocalPlayerFollower _player = new();
    /// <summary>
    /// Both are filled anew by SetStats at each level-up and hold nothing of use in between.
    /// </summary>
    private readonly TankComponents.Stats _currentLevelStats = new();
    private readonly TankComponents.Stats _nextLevelStats = new();
    /// <summary>
    /// Kept because the level-up events do not say which tank they come from. Null while the player
    /// has no tank.
    /// </summary>
    private PlayerTank? _tank;

    protected override void OnCreate()
    {
        overlayCamera.sceneObject.SetActive(false);
        _player.onTankAdded = OnTankAdded;
        _player.onTankRemoved = OnTankRemoved;
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank)
    {
        _tank = tank;
        tank.onLevelUpStarted += OnLevelUpStarted;
        tank.onLevelUpEnded += OnLevelUpEnded;
    }

    private void OnTankRemoved(PlayerTank tank)
    {
        _tank = null;
        // Detaches from the tank that leaves, so that it can no longer start or end the overlay.
        tank.onLevelUpStarted -= OnLevelUpStarted;
        tank.onLevelUpEnded -= OnLevelUpEnded;
    }

    /// <summary>The tank still has its old level.</summary>
    private void OnLevelUpStarted()
    {
        if (_tank is not { settings: { } settings } tank)
            return;
        int level = tank.level,
            nextLevel = level + 1;
        // Levels count from 0: with four of them the last is 3, so a tank at 3 gets 4 here and
        // returns before anything is shown.
        if (nextLevel >= settings.levelProgression.levels.Length)
            return; // only a damaged message raises a tank above its last level
        overlayCamera.sceneObject.SetActive(true);
        background.Show();
        title.Show();
        stars.LevelUp(level, nextLevel);
        // A tank at level 0 has one star, so reaching level 1 announces two.
        titleText.text = TextFormat.Apply(starTankString, nextLevel + 1);
        // Both calls use the same upgrade level, so the stats differ only by the tank's level.
        // Maximum health of 100 and then 140 gives "+40".
        settings.SetStats(_currentLevelStats, level, tank.upgradeLevel);
        settings.SetStats(_nextLevelStats, nextLevel, tank.upgradeLevel);
        healthBar.AnimateHealthIncrease(_currentLevelStats, _nextLevelStats, tank.health);
        int gainedHealth = _nextLevelStats.maxHealth - _currentLevelStats.maxHealth;
        if (gainedHealth > 0)
            ShowHealthIncrease(gainedHealth);
        // A different weapon collection for the next level is what counts as a weapon upgrade.
        if (settings.GetWeaponCollection(level, tank.upgradeLevel) != settings.GetWeaponCollection(nextLevel, tank.upgradeLevel))
            weaponUpgradeMessage.Show();
        startedAudioSource?.Play();
    }

    private void ShowHealthIncrease(int gainedHealth)
    {
        if (healthIncreaseText != null)
            healthIncreaseText.text = $"+{gainedHealth}";
        healthIncreaseMessage.Show();
    }

    private void OnLevelUpEnded()
    {
        // The callback turns the camera off, which has to keep drawing while the pieces fade out.
        background.Hide(OnHideFinished);
        title.Hide();
        healthBar.Hide();
        // The two messages are not part of every level-up, so only one that is showing gets
        // hidden.
        if (healthIncreaseMessage.visible)
            healthIncreaseMessage.Hide();
        if (weaponUpgradeMessage.visible)
            weaponUpgradeMessage.Hide();
    }

    private void OnHideFinished()
    {
        overlayCamera.sceneObject.SetActive(false);
        // The stars learn of the end only once the camera no longer draws them.
        stars.OnLevelUpFinished();
    }
}
