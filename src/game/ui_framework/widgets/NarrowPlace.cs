using System.Numerics;

namespace Game.UI;

/// <summary>Gives its object another place on a narrow canvas, where it would lie over something else.</summary>
public sealed class NarrowPlace : Component
{
    /// <summary>The canvas is narrow below this width.</summary>
    public float width;
    public Vector2 place;

    private Vector2 _usualPlace;

    protected override void OnCreate() => _usualPlace = ((RectTransform)transform).anchoredPosition;

    // Before the first frame, which may stay on the screen while a scene loads.
    protected override void OnEnable() => Place();

    protected override void OnUpdate() => Place();

    private void Place()
    {
        var rect = (RectTransform)transform;
        var wanted = Canvas.size.X < width ? place : _usualPlace;
        if (rect.anchoredPosition != wanted)
            rect.anchoredPosition = wanted;
    }
}
