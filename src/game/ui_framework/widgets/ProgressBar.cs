namespace Game.UI;

/// <summary>A bar that fills, and whose pictures take another colour at certain values.</summary>
public class ProgressBar : Component
{
    private const float leastWidth = 0.1f;

    public ColorProgressImage[] colorProgressImages = [];
    public Image fill = null!;
    public float defaultProgress;

    private RectTransform _rectTransform = null!;
    private float _defaultWidth;

    protected override void OnCreate()
    {
        _rectTransform = (RectTransform)transform;
        _defaultWidth = _rectTransform.sizeDelta.X;
        SetProgress(defaultProgress);
    }

    /// <summary>From 0 to 1; colours may also tell apart what lies beyond.</summary>
    public void SetProgress(float value)
    {
        fill.fill = value;
        foreach (var image in colorProgressImages)
            image.SetProgress(value);
    }

    /// <summary>Makes the whole bar longer or shorter than it was made.</summary>
    public void SetRelativeWidth(float value, float padding) =>
        _rectTransform.sizeDelta = _rectTransform.sizeDelta with { X = MathF.Max(_defaultWidth * value - padding, leastWidth) };
}

/// <summary>A picture whose colour tells a value.</summary>
public sealed class ColorProgressImage
{
    public Image image = null!;

    /// <summary>From the highest threshold down; that of the first is never asked.</summary>
    public ColorProgressImageColor[] colors = [];

    public void SetProgress(float value)
    {
        if (colors.Length == 0)
            return;
        int index = 0;
        while (index + 1 < colors.Length && !(value > colors[index + 1].maxPercentage))
            index++;
        image.color = colors[index].color;
    }
}

/// <summary>A colour for values up to a threshold.</summary>
public struct ColorProgressImageColor
{
    public Color color;
    public float maxPercentage;
}
