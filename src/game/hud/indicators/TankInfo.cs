using System.Numerics;

namespace Game.UI.HUD;

/// <summary>
/// The nameplate over a tank, with its health bar, stars and buffs. It shows when the tank moves or is damaged, and
/// hides while it stands still, so that an ambush is not given away.
/// </summary>
public sealed class TankInfo : RecycleableBehaviour<TankInfo>
{
    /// <summary>The nameplate itself. It is hidden while the emoji shows.</summary>
    public SceneObject info = null!;

    /// <summary>Replaces the nameplate while the player uses an emoji.</summary>
    public SceneObject emoji = null!;
    public Image emojiIcon = null!;

    public Text? nameText;

    /// <summary>The player's rank, which is always hidden.</summary>
    public Text? rankText;
    public Image? teamIcon;
    public ProgressBar healthProgressBar = null!;
    public ProgressBar shieldProgressBar = null!;
    public Image healthBarImage = null!;
    public Image healthBarBackgroundImage = null!;
    public Color healthBarTeammateColor = Color.white;
    public Color healthBarTeammateBackgroundColor = Color.white;
    public Color healthBarEnemyColor = Color.white;
    public Color healthBarEnemyBackgroundColor = Color.white;
    public TankInfoStars? stars;
    public TankInfoBuffs buffs = null!;

    /// <summary>Shown for a moment when the local player has hit this teammate.</summary>
    public Text teammateIndicator = null!;

    /// <summary>Flash when the tank is damaged.</summary>
    public Graphic[] damageBackgrounds = [];

    /// <summary>Seconds until the nameplate of a tank that stands still is hidden.</summary>
    public float tankNameFadeDuration = 3;
    public float damageEffectDuration = 0.25f;
    public float teammateIndicatorVisibleTime = 1.5f;

    private const int unknown = -1;
    private const float edgeMargin = 0.1f; // as a share of the screen, so that no nameplate pops up at its edge
    private const float smallestMove = 0.5f;
    private const float barPadding = 0.3f;
    private const float usualStrength = 100; // the maximum health for which a bar has its original width

    private TankComponents.Tank _tank = null!;
    private Vector2 _tankPosition; // when it last moved by more than smallestMove
    private float _timeSinceTankMoved;
    private float _timeSinceTankDamaged;
    private int _maxTankHealth;
    private int _tankHealth;
    private int _maxTankShield;
    private int _tankShield;
    private double _teammateIndicatorTime;

    public TankComponents.Tank tank
    {
        get => _tank;
        set
        {
            _tank = value; // perhaps the same pooled object as before, but elsewhere
            _tankPosition = value.localPosition;
        }
    }

    public override void OnActivate()
    {
        base.OnActivate();
        rankText.OrNull()?.sceneObject.SetActive(false);
        ShowDamage(0);
        _timeSinceTankMoved = tankNameFadeDuration;
        _timeSinceTankDamaged = damageEffectDuration;
        _maxTankHealth = _tankHealth = _maxTankShield = _tankShield = unknown;
        _teammateIndicatorTime = 0;
    }

    public void ShowTeammateIndicator() => _teammateIndicatorTime = Time.time + teammateIndicatorVisibleTime;

    /// <param name="canvasTransform">Covers the whole screen.</param>
    /// <param name="player">The local player.</param>
    public void UpdateTankInfo(Camera camera, RectTransform canvasTransform, Game.TankPlayer player)
    {
        // Also off the screen, where a tank may already wait for the player.
        NoticeActivity();
        ShowStrength();
        var place = camera.ToViewport(_tank.transform.position);
        bool isSeen = IsNearScreen(place.X) && IsNearScreen(place.Y);
        sceneObject.SetActive(isSeen);
        if (!isSeen)
            return;
        transform.localPosition = new(canvasTransform.NormalizedToLocalPosition(place.AsVector2()), 0);
        if (ShowEmoji(_tank.currentEmoji))
            return;
        info.SetActive(_timeSinceTankMoved <= tankNameFadeDuration && !IsHiddenFrom(player));
        if (!info.activeSelf)
            return;
        ShowName(_tank.IsTeammate(player));
        teammateIndicator.enabled = _teammateIndicatorTime > Time.time;
        if (stars != null)
            stars.UpdateStars(_tank.stars);
        buffs.UpdateBuffs(_tank);
        FadeDamage();
    }

    /// <summary>Otherwise the nameplate would follow an invisible enemy.</summary>
    private bool IsHiddenFrom(Game.TankPlayer player) => _tank.invisible && !_tank.IsTeammate(player) && !_tank.IsOwner(player);

    private static bool IsNearScreen(float share) => share is >= -edgeMargin and <= 1 + edgeMargin;

    private void NoticeActivity()
    {
        _timeSinceTankMoved += Time.deltaTime;
        bool isActive =
            Vector2.DistanceSquared(_tank.localPosition, _tankPosition) > smallestMove * smallestMove
            || _tank.health < _tankHealth
            || _tank.shield < _tankShield;
        if (!isActive || _tank.invisible)
            return;
        _timeSinceTankMoved = 0;
        _tankPosition = _tank.localPosition;
    }

    private bool ShowEmoji(EmojiSettings? shown)
    {
        emoji.SetActive(shown != null);
        if (shown == null)
            return false;
        info.SetActive(false);
        emojiIcon.sprite = shown.sprite;
        return true;
    }

    private void ShowName(bool teammate)
    {
        if (nameText != null)
        {
            nameText.text = _tank.displayName;
            nameText.color = teammate ? TankPlayerTeam.teammateColor : TankPlayerTeam.enemyColor;
        }
        if (teamIcon != null)
            teamIcon.sprite = _tank.icon;
        healthBarImage.color = teammate ? healthBarTeammateColor : healthBarEnemyColor;
        healthBarBackgroundImage.color = teammate ? healthBarTeammateBackgroundColor : healthBarEnemyBackgroundColor;
    }

    private void ShowStrength()
    {
        Show(healthProgressBar, _tank.health, _tank.stats.maxHealth, ref _tankHealth, ref _maxTankHealth);
        Show(shieldProgressBar, _tank.shield, _tank.stats.maxShield, ref _tankShield, ref _maxTankShield);
        shieldProgressBar.sceneObject.SetActive(_tankShield > 0 && _maxTankShield > 0);
    }

    private void Show(ProgressBar bar, int value, int max, ref int shownValue, ref int shownMax)
    {
        if (max != shownMax)
        {
            shownMax = max;
            shownValue = unknown;
            bar.SetRelativeWidth(max / usualStrength, barPadding);
        }
        if (value == shownValue)
            return;
        if (value < shownValue)
            _timeSinceTankDamaged = 0;
        shownValue = value;
        bar.SetProgress(max > 0 ? (float)value / max : 0);
    }

    private void FadeDamage()
    {
        if (_timeSinceTankDamaged >= damageEffectDuration)
            return;
        _timeSinceTankDamaged += Time.deltaTime;
        ShowDamage(Math.Clamp(1 - _timeSinceTankDamaged / damageEffectDuration, 0, 1));
    }

    private void ShowDamage(float strength)
    {
        foreach (var graphic in damageBackgrounds)
            graphic.color = graphic.color.WithAlpha(strength);
    }
}
