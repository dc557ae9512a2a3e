/*
 * Animates a tank's health bar from the old level's maximum to the new one's.
 * AnimateHealthIncrease stores both levels and draws the old one. Once the element has finished
 * appearing, OnTweenFinished widens the background, and FillBar then lengthens the bar and raises
 * the health together. All steps read the stored stats and starting share, so these are set before
 * Show.
 */
using System.Globalization;

namespace Game.UI.HUD;

/// <summary>A health bar that grows to the new maximum, and then fills up. It is as long as the tank is strong.</summary>
public sealed class TankLevelUpOverlayHealthBar : TweenVisible
{
    private const float healthPerWidth = 100; // the bar is laid out for this much
    private const float leastWidth = 0.1f;
    private const float growDuration = 0.3f;
    private const float fillDuration = 0.4f;

    public ProgressBar progressBar = null!;
    public RectTransform background = null!;
    public float barPadding = 1;

    /// <summary>Health and maximum, such as "244 / 290".</summary>
    public Text? healthText;

    private float _defaultBackgroundWidth;
    private TankComponents.Stats _currentLevelStats = new();
    private TankComponents.Stats _nextLevelStats = new();
    private float _startingHealthPercentage;

    protected override void OnCreate()
    {
        // Read before SetBackgroundWidth first changes the width; a later reading would scale a
        // width that is already scaled.
        _defaultBackgroundWidth = background.rect.width;
        base.OnCreate();
    }

    public void AnimateHealthIncrease(TankComponents.Stats currentLevelStats, TankComponents.Stats nextLevelStats, int tankHealth)
    {
        _currentLevelStats = currentLevelStats;
        _nextLevelStats = nextLevelStats;
        // The cast prevents integer division: 120 of 240 gives 0.5, not 0.
        _startingHealthPercentage = (float)tankHealth / currentLevelStats.maxHealth;
        Show();
        ShowCurrentLevel();
    }

    protected override void OnTweenFinished()
    {
        base.OnTweenFinished();
        // Growth starts only if the element is visible when its tween ends.
        if (!visible)
            return;
        ShowCurrentLevel();
        Tweening
            .CustomAction(
                transform,
                growDuration,
                (_, t) => SetBackgroundWidth(GetMaxHealth(t)),
                easeFunction: TweenEasing.Quadratic.EaseIn
            )
            .SetCompletionHandler(FillBar);
    }

    private void FillBar()
    {
        Tweening.CustomAction(transform, growDuration, (_, t) => SetBarWidth(GetMaxHealth(t)), easeFunction: TweenEasing.Quadratic.EaseIn);
        // Runs beside the bar's growth and ends 0.1 s after it.
        Tweening.CustomAction(transform, fillDuration, (_, t) => SetHealth(t), easeFunction: TweenEasing.Quadratic.EaseIn);
    }

    private void ShowCurrentLevel()
    {
        SetBackgroundWidth(_currentLevelStats.maxHealth);
        SetBarWidth(_currentLevelStats.maxHealth);
        SetHealth(0);
    }

    private float GetMaxHealth(float t) => float.Lerp(_currentLevelStats.maxHealth, _nextLevelStats.maxHealth, t);

    private void SetBackgroundWidth(float maxHealth)
    {
        // With a default width of 200, a padding of 1 and 290 health, this is 200 * 290 / 100 - 1
        // = 579.
        float width = _defaultBackgroundWidth * maxHealth / healthPerWidth - barPadding;
        background.sizeDelta = new(MathF.Max(width, leastWidth), background.sizeDelta.Y);
    }

    private void SetBarWidth(float maxHealth) => progressBar.SetRelativeWidth(maxHealth / healthPerWidth, barPadding);

    /// <param name="t">From the health before the level-up (0) to the new maximum (1).</param>
    private void SetHealth(float t)
    {
        float share = float.Lerp(_startingHealthPercentage, 1, t);
        progressBar.SetProgress(share);
        if (healthText == null)
            return;
        // Only t = 0 uses the old maximum. From 120 of 240 to a maximum of 290, the text starts at
        // "120 / 240", goes on from about "145 / 290" and ends at "290 / 290".
        int maxHealth = t > 0 ? _nextLevelStats.maxHealth : _currentLevelStats.maxHealth;
        healthText.text = string.Create(CultureInfo.InvariantCulture, $"{Maths.RoundToInt(share * maxHealth)} / {maxHealth}");
    }
}
