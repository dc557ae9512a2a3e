/*
 * Adapts component properties to a common form of four numbers, so that one tween class can
 * interpolate positions, angles, scale, layout and colours alike. ValueTween reads the start value
 * through get and writes each step through set. Shorter vectors are padded with zeros on reading,
 * and the setters drop those numbers again. The entries hold static lambdas and no state of a
 * running tween, so one instance serves any number of tweens.
 */
using System.Numerics;

namespace Game;

/// <summary>A property that tweens can animate, read and written as up to four numbers.</summary>
public sealed class TweenedProperty<T>(Func<T, Vector4> get, Action<T, Vector4> set)
    where T : Component
{
    public readonly Func<T, Vector4> get = get;
    public readonly Action<T, Vector4> set = set;

    /// <summary>The numbers are angles in degrees, so tweens take the shorter way round.</summary>
    public bool isRotation { get; init; }

    /// <summary>The same property in local space; null when there is no difference.</summary>
    public TweenedProperty<T>? local { get; init; }
}

public static class TweenedProperties
{
    /// <summary>
    /// Must stay above position: static fields are initialised in textual order, so position would
    /// otherwise store null in local.
    /// </summary>
    public static readonly TweenedProperty<Transform> localPosition = new(
        static transform => new(transform.localPosition, 0),
        static (transform, value) => transform.localPosition = value.AsVector3()
    );
    public static readonly TweenedProperty<Transform> position = new(
        static transform => new(transform.position, 0),
        static (transform, value) => transform.position = value.AsVector3()
    )
    {
        local = localPosition,
    };
    public static readonly TweenedProperty<Transform> localRotation = new(
        static transform => new(transform.localEuler, 0),
        static (transform, value) => transform.localEuler = value.AsVector3()
    )
    {
        isRotation = true,
    };
    /// <summary>
    /// Needs localRotation to be initialised first, as with the positions. isRotation is set on
    /// both because each entry is checked by itself: without it, a turn from 350 to 10 degrees
    /// would run back through 340 degrees.
    /// </summary>
    public static readonly TweenedProperty<Transform> rotation = new(
        static transform => new(transform.euler, 0),
        static (transform, value) => transform.euler = value.AsVector3()
    )
    {
        isRotation = true,
        local = localRotation,
    };
    public static readonly TweenedProperty<Transform> scale = new(
        static transform => new(transform.localScale, 0),
        static (transform, value) => transform.localScale = value.AsVector3()
    );

    /// <summary>
    /// Z and W are 0 in the start value and in the target, so their difference stays 0 and the
    /// setter can ignore them.
    /// </summary>
    public static readonly TweenedProperty<RectTransform> anchoredPosition = new(
        static transform => new(transform.anchoredPosition, 0, 0),
        static (transform, value) => transform.anchoredPosition = value.AsVector2()
    );
    public static readonly TweenedProperty<RectTransform> anchorMax = new(
        static transform => new(transform.anchorMax, 0, 0),
        static (transform, value) => transform.anchorMax = value.AsVector2()
    );
    public static readonly TweenedProperty<RectTransform> anchorMin = new(
        static transform => new(transform.anchorMin, 0, 0),
        static (transform, value) => transform.anchorMin = value.AsVector2()
    );
    public static readonly TweenedProperty<RectTransform> offsetMax = new(
        static transform => new(transform.offsetMax, 0, 0),
        static (transform, value) => transform.offsetMax = value.AsVector2()
    );
    public static readonly TweenedProperty<RectTransform> offsetMin = new(
        static transform => new(transform.offsetMin, 0, 0),
        static (transform, value) => transform.offsetMin = value.AsVector2()
    );
    public static readonly TweenedProperty<RectTransform> pivot = new(
        static transform => new(transform.pivot, 0, 0),
        static (transform, value) => transform.pivot = value.AsVector2()
    );
    public static readonly TweenedProperty<RectTransform> sizeDelta = new(
        static transform => new(transform.sizeDelta, 0, 0),
        static (transform, value) => transform.sizeDelta = value.AsVector2()
    );

    /// <summary>
    /// Alpha travels in W, so a tween to a colour with another alpha also fades the graphic.
    /// </summary>
    public static readonly TweenedProperty<Graphic> graphicColor = new(
        static graphic => ToNumbers(graphic.color),
        static (graphic, value) => graphic.color = ToColor(value)
    );

    /// <summary>
    /// The material colour of the renderer on the same object. A shared material is copied first, so other renderers
    /// keep theirs.
    /// </summary>
    public static readonly TweenedProperty<Transform> materialColor = new(
        static transform => ToNumbers(GetOwnMaterial(transform)?.color ?? Color.white),
        static (transform, value) =>
        {
            // Without a renderer or a material nothing is written, while the getter answers white.
            // A colour tween on such an object still runs its full time and completes.
            if (GetOwnMaterial(transform) is { } material)
                material.color = ToColor(value);
        }
    );

    /// <summary>
    /// Tweening.ColorTo and ColorFrom convert their colour with this, so the order r, g, b, a has
    /// to match ToColor.
    /// </summary>
    internal static Vector4 ToNumbers(Color color) => new(color.r, color.g, color.b, color.a);

    private static Color ToColor(Vector4 value) => new(value.X, value.Y, value.Z, value.W);

    /// <summary>
    /// Used for reading as well as writing, so merely preparing a colour tween can already give the
    /// renderer its own copy.
    /// </summary>
    private static Material? GetOwnMaterial(Transform transform)
    {
        var renderer = transform.GetComponent<Renderer>();
        // A material with a non-empty path counts as shared. The pattern also fails for a missing
        // renderer or material, so nothing is copied then and the result is null.
        if (renderer?.material is { path: not "" } shared)
            renderer.material = Asset.Copy(shared);
        return renderer?.material;
    }
}
