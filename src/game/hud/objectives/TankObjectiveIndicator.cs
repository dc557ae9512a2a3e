/*
 * Refreshes one teammate's marker each time UpdateIndicator is called. The base class goes first,
 * then GetEvent reduces the indicator's timestamps and flags to one colour and one optional
 * sprite, which drive the tinted graphics and the icon. Colour and health are remembered, so the
 * graphics and the bar are touched only when a value differs from the last one written.
 */
using System.Numerics;

namespace Game.UI;

/// <summary>The marker of a teammate: health, and what has just happened to the tank.</summary>
public sealed class TankObjectiveIndicator : ObjectiveIndicator<TankObjectiveIndicator, Game.TankObjectiveIndicator>
{
    public ProgressBar healthProgressBar = null!;
    public Image iconImage = null!;

    public Color damageColor;
    public Color healColor;
    public Color spotColor;
    public Color collectResourcesColor;

    public Sprite? damageSprite;
    public Sprite? healSprite;
    public Sprite? spotSprite;
    public Sprite? collectResourcesSprite;

    // How many seconds each is shown.
    public float damageShowTime;
    public float healShowTime;
    public float resourceCollectionShowTime;

    /// <summary>What takes the colour of the event.</summary>
    public Graphic[] coloredGraphics = [];

    private Color _currentColor;
    private float _normalizedTankHealth;

    public override void UpdateIndicator(Game.TankObjectiveIndicator indicator, Game.TankPlayer player, Vector2 direction)
    {
        base.UpdateIndicator(indicator, player, direction);
        (Color color, Sprite? sprite) = GetEvent(indicator);
        ShowColor(color);
        // An event without a sprite still tints the marker, but hides the icon, as the quiet state
        // does.
        iconImage.sceneObject.SetActive(sprite != null);
        if (sprite != null)
            iconImage.sprite = sprite;
        ShowHealth(indicator.normalizedTankHealth);
    }

    /// <summary>The most urgent event wins.</summary>
    private (Color color, Sprite? sprite) GetEvent(Game.TankObjectiveIndicator indicator)
    {
        // The order of the checks is the priority. With a damageShowTime of 2, a tank hit 1.5
        // seconds ago and healed 0.5 seconds ago still shows damage; healing appears once the hit
        // is 2 seconds old.
        if (NetworkTime.now - indicator.lastTankDamagedTime < damageShowTime)
            return (damageColor, damageSprite);
        if (NetworkTime.now - indicator.lastTankHealedTime < healShowTime)
            return (healColor, healSprite);
        // Has no show time here: it lasts as long as the flag is set.
        if (indicator.spottedEnemy)
            return (spotColor, spotSprite);
        if (NetworkTime.now - indicator.lastTankCollectedResourcesTime < resourceCollectionShowTime)
            return (collectResourcesColor, collectResourcesSprite);
        return (indicator.displayColor, null);
    }

    private void ShowColor(Color color)
    {
        if (color == _currentColor)
            return;
        _currentColor = color;
        foreach (Graphic graphic in coloredGraphics)
            graphic.color = color;
    }

    private void ShowHealth(float health)
    {
        if (health == _normalizedTankHealth)
            return;
        _normalizedTankHealth = health;
        healthProgressBar.SetProgress(health);
    }
}
