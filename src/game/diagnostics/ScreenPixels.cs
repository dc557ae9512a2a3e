using System.Numerics;

namespace Game;

/// <summary>Places objects of a canvas by pixels from the upper left corner of the screen.</summary>
internal static class ScreenPixels
{
    /// <summary>The parent must fill the screen.</summary>
    public static void Place(RectTransform box, float x, float y, float width, float height)
    {
        float unit = ToCanvas(1);
        box.anchorMin = box.anchorMax = box.pivot = Vector2.UnitY;
        box.anchoredPosition = new Vector2(x, -y) * unit;
        box.sizeDelta = new Vector2(width, height) * unit;
    }

    public static float ToCanvas(float pixels) => pixels / Canvas.GetPixelsPerUnit(Input.screenSize);
}
