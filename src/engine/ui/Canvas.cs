using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The root of a screen. It is 720 units high and as wide as the window, or 960 wide and higher in a narrow one. Disabling it
/// hides all below, also from the pointer, while components keep running. A nested canvas serves only for that.
/// </summary>
public sealed class Canvas : Component
{
    private const float leastWidth = 960;
    private const float leastHeight = 720;

    /// <summary>Draw order among cameras and canvases, lowest first; at equal depth, order decides.</summary>
    public int depth = 100;
    public int order;

    /// <summary>
    /// Shows this object where it stands in the world, as the last camera below this canvas sees it: such as a card in front of a model.
    /// It keeps its own size, and always faces the camera's plane.
    /// </summary>
    public bool inWorld;

    /// <summary>The size of every canvas.</summary>
    public static Vector2 size => GetSize(Input.screenSize);

    private static readonly List<Canvas> _shown = [];

    /// <summary>From the camera, for canvases in the world. The farthest is drawn first.</summary>
    private float _distance;

    /// <summary>The visible canvases in drawing order. Hit tests go through them backwards.</summary>
    internal static ReadOnlySpan<Canvas> inDrawingOrder
    {
        get
        {
            for (int i = 1; i < _shown.Count; i++) // nearly always in order already
            {
                var canvas = _shown[i];
                int to = i;
                for (; to > 0 && _shown[to - 1].place.CompareTo(canvas.place) > 0; to--)
                    _shown[to] = _shown[to - 1];
                _shown[to] = canvas;
            }
            return CollectionsMarshal.AsSpan(_shown);
        }
    }

    private (int depth, int order, float nearness) place => (depth, order, -_distance);

    /// <summary>From window pixels, as in Input, to canvas units; both have their origin at the lower left.</summary>
    public static Vector2 FromScreen(Vector2 pixels) => pixels / GetPixelsPerUnit(Input.screenSize);

    public static float GetPixelsPerUnit(Vector2 screenSize) => MathF.Max(1, screenSize.Y) / GetSize(screenSize).Y;

    private static Vector2 GetSize(Vector2 screenSize)
    {
        var width = MathF.Max(1, screenSize.X);
        var height = MathF.Max(1, screenSize.Y);
        return width * leastHeight < height * leastWidth
            ? new(leastWidth, leastWidth * height / width)
            : new(leastHeight * width / height, leastHeight);
    }

    /// <summary>Draws all visible graphics, parents before their children.</summary>
    public void Draw(IPainter painter)
    {
        if (inWorld)
            transform.Invalidate(); // the camera may have moved
        Draw(transform, 1, painter);
    }

    /// <summary>The topmost graphic at this point that takes the pointer or, if asked for, the keys of buttons.</summary>
    public Graphic? HitTest(Vector2 point, bool forKeys) => HitTest(transform, point, forKeys);

    protected internal override void OnEnable()
    {
        if (transform.parent.OrNull()?.sceneObject.GetComponentInParent<Canvas>() is not null)
            return;
        _shown.Add(this);
        transform.Invalidate(); // the window may have changed its size since it was last shown
    }

    protected internal override void OnDisable() => _shown.Remove(this);

    /// <summary>Resizes the visible canvases when the window's size has changed. The others follow when they are shown.</summary>
    internal static void FollowScreen()
    {
        foreach (var canvas in _shown)
            canvas.transform.Invalidate();
    }

    /// <summary>From the world to canvas units, for what stands at this distance from the camera. Without a camera all shrinks to nothing.</summary>
    internal Matrix4x4 GetWorldToCanvas(Vector3 position)
    {
        Camera? camera = null;
        foreach (var candidate in Camera.active)
            if (candidate.depth <= depth && (camera is null || candidate.depth >= camera.depth))
                camera = candidate;
        if (camera is null)
            return default;
        var worldToCamera = camera.worldToCamera;
        _distance = Vector3.Transform(position, worldToCamera).Z;
        if (_distance < camera.nearPlane)
            return default;
        float halfHeight = camera.orthographic
            ? camera.orthographicSize
            : _distance * MathF.Tan(float.DegreesToRadians(camera.fieldOfView / 2));
        var middle = size / 2;
        return worldToCamera * Matrix4x4.CreateScale(middle.Y / halfHeight) * Matrix4x4.CreateTranslation(new(middle, 0));
    }

    private static void Draw(Transform at, float alpha, IPainter painter)
    {
        if (!at.sceneObject.activeSelf)
            return;
        var parts = at.sceneObject.componentList;
        bool masked = false;
        IMeshModifier? modifier = null;
        for (int i = 1; i < parts.Count; i++)
            switch (parts[i])
            {
                case Canvas { enabled: false }:
                    return;
                case CanvasGroup { enabled: true } group:
                    alpha *= group.alpha;
                    break;
                case Mask { enabled: true }:
                    masked = true;
                    break;
                case IMeshModifier found:
                    modifier = found;
                    break;
            }
        if (alpha <= 0)
            return;
        painter.modifier = modifier;
        for (int i = 1; i < parts.Count; i++)
            if (parts[i] is Graphic { enabled: true } graphic)
                graphic.Draw(painter, alpha);
        painter.modifier = null;
        if (masked)
            painter.PushClip(at.worldMatrix, ((RectTransform)at).rect);
        for (int i = 0; i < at.childCount; i++)
            Draw(at.GetChild(i), alpha, painter);
        if (masked)
            painter.PopClip();
    }

    private static Graphic? HitTest(Transform at, Vector2 point, bool forKeys)
    {
        if (!at.sceneObject.activeSelf || at.sceneObject.destroyed)
            return null;
        var parts = at.sceneObject.componentList;
        Graphic? own = null;
        for (int i = 1; i < parts.Count; i++)
            switch (parts[i])
            {
                case Canvas { enabled: false } or CanvasGroup { enabled: true, takesPointer: false }:
                    return null;
                case CanvasGroup { enabled: true, takesOnlyKeys: true } when !forKeys:
                    return null;
                case Mask { enabled: true } when !Contains(at, point):
                    return null;
                case Graphic { enabled: true, takesPointer: true } graphic:
                    own = graphic;
                    break;
            }
        for (int i = at.childCount - 1; i >= 0; i--)
            if (HitTest(at.GetChild(i), point, forKeys) is { } above)
                return above;
        return own is not null && Contains(at, point, own) ? own : null;
    }

    private static bool Contains(Transform at, Vector2 point, Graphic? graphic = null)
    {
        if (at is not RectTransform rectTransform || !Matrix4x4.Invert(at.worldMatrix, out var inverse))
            return false;
        var local = Vector2.Transform(point, inverse);
        return rectTransform.rect.Contains(local) && graphic?.IsHit(local) != false;
    }
}

/// <summary>Opacity and pointer handling for all below it.</summary>
public sealed class CanvasGroup : Component
{
    public float alpha = 1;

    /// <summary>When false, the pointer passes through everything below this group.</summary>
    public bool takesPointer = true;

    /// <summary>The pointer passes through as well, but the keys of the buttons below this group still work.</summary>
    public bool takesOnlyKeys;
}

/// <summary>Clips its children to its rectangle, for drawing and for the pointer.</summary>
public sealed class Mask : Component;
