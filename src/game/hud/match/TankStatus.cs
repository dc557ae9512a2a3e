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
    private const float swollen = 1.15f;
    private const float swellDuration = 0.2f;

    /// <summary>Cached texts, because the number counts up and down every frame.</summary>
    private static readonly string[] _numbers =
    [
        .. Enumerable.Range(0, 1 << TankComponents.Tank.healthBits).Select(static number => number.ToString(CultureInfo.InvariantCulture)),
    ];

    private readonly LocalPlayerFollower _player = new();
    private int _health;
    private int _shownHealth;
    private int _maxHealth;
    private int _shownShield;
    private int _maxShield;
    private int _stars;
    private float _from;
    private float _sinceChange;

    protected override void OnCreate() => _player.ShowWithTank(sceneObject, OnTankAdded);

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank)
    {
        face.sprite = tank.settings?.faceImage;
        tankName.text = tank.settings?.displayName.ToUpperInvariant() ?? "";
        _health = tank.health;
        _from = tank.health;
        _sinceChange = countDuration;
        _shownHealth = _shownShield = _stars = unknown;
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
        if (health != _health)
        {
            _from = _shownHealth;
            _health = health;
            _sinceChange = 0;
        }
        _sinceChange = Math.Min(_sinceChange + Time.deltaTime, countDuration);
        float share = countDuration > 0 ? TweenEasing.Cubic.EaseOut(_sinceChange, countDuration) : 1;
        int shown = Maths.RoundToInt(float.Lerp(_from, health, share));
        if (shown == _shownHealth && maxHealth == _maxHealth)
            return;
        if (shown == health && _shownHealth != unknown)
            Swell(healthText.transform);
        _shownHealth = shown;
        _maxHealth = maxHealth;
        healthBar.SetProgress((float)shown / maxHealth);
        healthText.text = _numbers.ElementAtOrDefault(shown) ?? shown.ToString(CultureInfo.InvariantCulture);
    }

    private static void Swell(Transform number)
    {
        number.localScale = new(swollen, swollen, 1);
        Tweening.ScaleTo(number, swellDuration, System.Numerics.Vector3.One, easeFunction: TweenEasing.Quadratic.EaseOut);
    }

    private void ShowShield(int shield, int maxShield)
    {
        if (shield == _shownShield && maxShield == _maxShield)
            return;
        _shownShield = shield;
        _maxShield = maxShield;
        shieldBar.sceneObject.SetActive(maxShield > 0);
        if (maxShield > 0)
            shieldBar.SetProgress((float)shield / maxShield);
    }

    private void ShowStars(int level)
    {
        if (level == _stars)
            return;
        _stars = level;
        for (int i = 0; i < stars.Length; i++)
            stars[i].color = i <= level ? Color.white : missingStarColor;
    }
}
