/*
 * Shows a tank's level as stars and animates those just gained. OnCreate makes a fixed set of
 * hidden copies, which LevelUp shows, places and drops for each level-up. Each landing star calls
 * ShowRing, and OnLevelUpFinished hides everything again, so the same copies serve the next time.
 */
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>A centred row of stars in which the new ones fall into their places.</summary>
public sealed class TankLevelUpOverlayStars : Component
{
    public RectTransform starTemplate = null!;

    /// <summary>Spreads round a new star when it lands.</summary>
    public RectTransform? landingRing;

    private const int mostStars = 5;
    private const float largestScale = 3;
    private const float fallDelay = 0.2f;
    private const float fallDuration = 0.3f;
    private const float ringDuration = 0.2f;

    private readonly Transform[] _stars = new Transform[mostStars];

    protected override void OnCreate()
    {
        for (int i = 0; i < mostStars; i++)
        {
            _stars[i] = SceneObject.Copy(starTemplate, transform);
            _stars[i].sceneObject.SetActive(false);
        }
    }

    /// <summary>Levels count from 0, which has one star.</summary>
    public void LevelUp(int previousLevel, int currentLevel)
    {
        float width = starTemplate.rect.width;
        for (int i = 0; i < mostStars; i++)
        {
            var star = _stars[i];
            star.sceneObject.SetActive(i <= currentLevel);
            // Centres the row on 0: at level 2 with a width of 10, the stars are at -10, 0 and 10.
            star.localPosition = new(width * (i - currentLevel * 0.5f), 0, 0);
            // Stars already owned stay at rest, and those above the level stay hidden. From level
            // 1 to 2, only index 2 falls.
            if (i <= previousLevel || i > currentLevel)
                continue;
            star.localScale = new(largestScale);
            Tweening.ScaleTo(star, fallDuration, Vector3.One, fallDelay, TweenEasing.Quadratic.EaseIn).SetCompletionHandler(ShowRing);
        }
    }

    private void ShowRing(Transform star)
    {
        if (landingRing == null)
            return;
        landingRing.localPosition = star.localPosition;
        // Zero scale, so that the one ring, shared by all stars, spreads anew at each landing.
        landingRing.localScale = default;
        landingRing.sceneObject.SetActive(true);
        Tweening.ScaleTo(landingRing, ringDuration, Vector3.One, easeFunction: TweenEasing.Quadratic.EaseOut);
    }

    public void OnLevelUpFinished()
    {
        landingRing.OrNull()?.sceneObject.SetActive(false);
        foreach (var star in _stars)
            star.sceneObject.SetActive(false);
    }
}
