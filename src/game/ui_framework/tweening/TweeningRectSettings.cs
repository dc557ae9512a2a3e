using System.Numerics;

namespace Game;

/// <summary>
/// Layout values for a RectTransform, of which only the enabled ones are applied. Sheets write only those, as in
/// {sizeDelta=(80, 40)}.
/// </summary>
public sealed class TweeningRectSettings
{
    public TweeningRectValue anchoredPosition;
    public TweeningRectValue anchorMax;
    public TweeningRectValue anchorMin;
    public TweeningRectValue offsetMax;
    public TweeningRectValue offsetMin;
    public TweeningRectValue pivot;
    public TweeningRectValue sizeDelta;

    /// <summary>In the order in which they are applied, because some affect others.</summary>
    internal static readonly TweenedProperty<RectTransform>[] properties =
    [
        TweenedProperties.anchoredPosition,
        TweenedProperties.anchorMax,
        TweenedProperties.anchorMin,
        TweenedProperties.offsetMax,
        TweenedProperties.offsetMin,
        TweenedProperties.pivot,
        TweenedProperties.sizeDelta,
    ];

    public TweeningRectSettings() { }

    /// <summary>Copies the present layout of a RectTransform, with the same values enabled.</summary>
    public TweeningRectSettings(TweeningRectSettings settings, RectTransform transform)
    {
        anchoredPosition = new(transform.anchoredPosition, settings.anchoredPosition.enabled);
        anchorMax = new(transform.anchorMax, settings.anchorMax.enabled);
        anchorMin = new(transform.anchorMin, settings.anchorMin.enabled);
        offsetMax = new(transform.offsetMax, settings.offsetMax.enabled);
        offsetMin = new(transform.offsetMin, settings.offsetMin.enabled);
        pivot = new(transform.pivot, settings.pivot.enabled);
        sizeDelta = new(transform.sizeDelta, settings.sizeDelta.enabled);
    }

    public void SnapTransform(RectTransform transform)
    {
        for (int i = 0; i < properties.Length; i++)
            if (this[i].enabled)
                properties[i].set(transform, new(this[i].targetValue, 0, 0));
    }

    /// <summary>The value for the property at this index of properties.</summary>
    internal TweeningRectValue this[int index] =>
        index switch
        {
            0 => anchoredPosition,
            1 => anchorMax,
            2 => anchorMin,
            3 => offsetMax,
            4 => offsetMin,
            5 => pivot,
            _ => sizeDelta,
        };
}

/// <summary>One layout value. A value that a sheet writes is enabled.</summary>
public record struct TweeningRectValue(Vector2 targetValue, bool enabled) : IAuthoredValue
{
    public bool Read(SheetValue value, SheetScope scope)
    {
        enabled = scope.Read(value, out Vector2 written);
        targetValue = written;
        return enabled;
    }

    public readonly void Write(SheetWriter writer)
    {
        if (enabled)
            writer.AppendValue(targetValue, typeof(Vector2));
        else
            writer.Append("none");
    }
}
