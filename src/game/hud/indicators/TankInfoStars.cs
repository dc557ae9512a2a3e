using System.Numerics;

namespace Game.UI;

/// <summary>The stars for a tank's level: one at the start, and another for each level-up.</summary>
public sealed class TankInfoStars : Component
{
    public RectTransform[] stars = [];

    private float _starSpacing;
    private int _level = -1;

    protected override void OnCreate() => _starSpacing = ((RectTransform)transform).rect.width / stars.Length;

    public void UpdateStars(int level)
    {
        if (level == _level)
            return;
        _level = level;
        for (int i = 0; i < stars.Length; i++)
        {
            stars[i].sceneObject.SetActive(i <= level);
            stars[i].localPosition = new Vector3((i - level * 0.5f) * _starSpacing, 0, 0);
        }
    }
}
