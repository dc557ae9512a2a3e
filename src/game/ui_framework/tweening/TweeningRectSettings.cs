using System.Numerics;

namespace Game;

/// <summary>A layout for a rectangle: what is enabled here is set, the rest stays. Sheets write only that, {sizeDelta=(80, 40)}.</summary>
public sealed class TweeningRectSettings
{
    public TweeningRectValue anchoredPosition, anchorMax, anchorMin, offsetMax, offsetMin, pivot, sizeDelta;

    internal const int valueCount = 7;

    public TweeningRectSettings() { }

    /// <summary>The present layout of a rectangle, with the same values enabled.</summary>
    public TweeningRectSettings(TweeningRectSettings settings, RectTransform transform)
    {
        for (int i = 0; i < valueCount; i++) this[i] = new(Get(transform, i), settings[i].enabled);
    }

    public void SnapTransform(RectTransform transform)
    {
        for (int i = 0; i < valueCount; i++)
            if (this[i].enabled) Set(transform, i, this[i].targetValue);
    }

    /// <summary>The values in the order in which they are set: some change what others mean.</summary>
    internal TweeningRectValue this[int index]
    {
        get => index switch { 0 => anchoredPosition, 1 => anchorMax, 2 => anchorMin, 3 => offsetMax, 4 => offsetMin, 5 => pivot, _ => sizeDelta };
        private set
        {
            switch (index)
            {
                case 0: anchoredPosition = value; break;
                case 1: anchorMax = value; break;
                case 2: anchorMin = value; break;
                case 3: offsetMax = value; break;
                case 4: offsetMin = value; break;
                case 5: pivot = value; break;
                default: sizeDelta = value; break;
            }
        }
    }

    internal static Vector2 Get(RectTransform transform, int index) => index switch
    {
        0 => transform.anchoredPosition,
        1 => transform.anchorMax,
        2 => transform.anchorMin,
        3 => transform.offsetMax,
        4 => transform.offsetMin,
        5 => transform.pivot,
        _ => transform.sizeDelta,
    };

    internal static void Set(RectTransform transform, int index, Vector2 value)
    {
        switch (index)
        {
            case 0: transform.anchoredPosition = value; break;
            case 1: transform.anchorMax = value; break;
            case 2: transform.anchorMin = value; break;
            case 3: transform.offsetMax = value; break;
            case 4: transform.offsetMin = value; break;
            case 5: transform.pivot = value; break;
            default: transform.sizeDelta = value; break;
        }
    }
}

/// <summary>One value of a layout; sheets write just the value, and it is enabled.</summary>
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
        if (enabled) writer.AppendValue(targetValue, typeof(Vector2));
        else writer.Append("none");
    }
}
