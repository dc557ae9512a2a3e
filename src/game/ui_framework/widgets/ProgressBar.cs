namespace Game.UI;

/// <summary>A progress bar, such as a health bar. Its images may change colour at certain values.</summary>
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

    /// <summary>The fill is clamped from 0 to 1; the colours may distinguish values beyond.</summary>
    public void SetProgress(float value)
    {
        fill.fill = value;
        foreach (var image in colorProgressImages)
            image.SetProgress(value);
    }

    /// <summary>Sets the width of the whole bar relative to its original width.</summary>
    public void SetRelativeWidth(float value, float padding) =>
        _rectTransform.sizeDelta = _rectTransform.sizeDelta with { X = MathF.Max(_defaultWidth * value - padding, leastWidth) };
}

/// <summary>An image whose colour depends on the progress.</summary>
public sealed class ColorProgressImage
{
    public Image image = null!;

    /// <summary>Sorted from the highest threshold down. The threshold of the first colour is ignored.</summary>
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
