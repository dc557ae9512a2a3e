using System.Numerics;

namespace Game.UI;

/// <summary>A star for the first level of a tank and one for each further.</summary>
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
