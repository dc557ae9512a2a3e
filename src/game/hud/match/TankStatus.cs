/*
 * Copies the state of the local player's tank into the panel. OnTankAdded writes the portrait and
 * name once and marks the remembered values as unknown. OnLateUpdate then reads health, shield and
 * stars, and each Show method returns early while its remembered values still match. Health passes
 * through a counting number, so the bar and the text follow a change gradually.
 */
using System.Globalization;

namespace Game.UI.HUD;

/// <summary>The panel of the player's own tank: portrait, name, stars, health bar and shield bar.</summary>
[CallOrder(late: 90)]
public sealed class TankStatus : Component
{
    public Image face = null!;
    public Text tankName = null!;
    public Text healthText = null!;
    public ProgressBar healthBar = null!;
    public ProgressBar shieldBar = null!;

    /// <summary>One for each level.</summary>
    public Image[] stars = [];
    public Color missingStarColor = Color.black;

    /// <summary>Seconds that the number and the health bar take to follow a change.</summary>
    public float countDuration = 0.6f;

    private const int unknown = -1;

    /// <summary>Cached texts, because the number counts up and down every frame.</summary>
    private static readonly string[] _numbers =
    [
        .. Enumerable.Range(0, 1 << TankComponents.Tank.healthBits).Select(static number => number.ToString(CultureInfo.InvariantCulture)),
    ];

    private readonly LocalPlayerFollower _player = new();
    private CountingNumber _health = null!;
    private int _maxHealth;
    private int _shownShield;
    private int _maxShield;
    private int _stars;

    protected override void OnCreate()
    {
        _health = new(healthText.transform);
        _player.ShowWithTank(sceneObject, OnTankAdded);
    }

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank)
    {
        face.sprite = tank.settings?.faceImage;
        tankName.text = tank.settings?.displayName.ToUpperInvariant() ?? "";
        _health.Set(tank.health);
        // -1 matches no real value, so the new tank is drawn even if its numbers equal the former
        // tank's. _maxShield needs no reset, as a difference in _shownShield is enough for
        // ShowShield.
        _maxHealth = _shownShield = _stars = unknown;
    }

    protected override void OnLateUpdate()
    {
        if (_player.tank is not { } tank)
            return;
        ShowHealth(tank.health, tank.stats.maxHealth);
        ShowShield(tank.shield, tank.stats.maxShield);
        ShowStars(tank.stars);
    }

    private void ShowHealth(int health, int maxHealth)
    {
        // Count comes first so that it runs in every frame; with the operands swapped, a changed
        // maximum would skip it.
        if (!_health.Count(health, countDuration) && maxHealth == _maxHealth)
            return;
        _maxHealth = maxHealth;
        // Uses the counted number instead of the real health, so the bar and the text agree.
        healthBar.SetProgress((float)_health.shown / maxHealth);
        // A number outside the cached range yields null here and is formatted anew.
        healthText.text = _numbers.ElementAtOrDefault(_health.shown) ?? _health.shown.ToString(CultureInfo.InvariantCulture);
    }

    private void ShowShield(int shield, int maxShield)
    {
        if (shield == _shownShield && maxShield == _maxShield)
            return;
        _shownShield = shield;
        _maxShield = maxShield;
        shieldBar.sceneObject.SetActive(maxShield > 0);
        // A tank without a shield has a maximum of 0, which must not become the divisor.
        if (maxShield > 0)
            shieldBar.SetProgress((float)shield / maxShield);
    }

    private void ShowStars(int level)
    {
        if (level == _stars)
            return;
        _stars = level;
        // Levels count from zero: level 0 lights one star, level 2 lights three.
        for (int i = 0; i < stars.Length; i++)
            stars[i].color = i <= level ? Color.white : missingStarColor;
    }
}
