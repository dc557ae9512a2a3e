/*
 * Translates a Tweening.TweenType into reads and writes of a transform, through two extension
 * methods whose switches must stay in step: a kind added to one needs its counterpart in the
 * other, with the same order of numbers. A kind without a case reads as zeros and writes nothing.
 */
using System.Numerics;

namespace Game;

/// <summary>Reads and writes what a type of tween changes, as four numbers.</summary>
internal static class TweenedValues
{
    /// <summary>
    /// Color without a material fails its guard and falls through to the default, giving four
    /// zeros, whereas TweenedProperties.materialColor gives white.
    /// </summary>
    public static Vector4 Get(this Tweening.TweenType type, Transform transform) => type switch
    {
        Tweening.TweenType.Position => new(transform.position, 0),
        Tweening.TweenType.LocalPosition => new(transform.localPosition, 0),
        Tweening.TweenType.Rotation => new(transform.euler, 0),
        Tweening.TweenType.LocalRotation => new(transform.localEuler, 0),
        Tweening.TweenType.Scale => new(transform.localScale, 0),
        Tweening.TweenType.Color when GetOwnMaterial(transform)?.color is { } color => new(color.r, color.g, color.b, color.a),
        _ => default,
    };

    public static void Set(this Tweening.TweenType type, Transform transform, Vector4 value)
    {
        switch (type)
        {
            case Tweening.TweenType.Position: transform.position = value.AsVector3(); break;
            case Tweening.TweenType.LocalPosition: transform.localPosition = value.AsVector3(); break;
            case Tweening.TweenType.Rotation: transform.euler = value.AsVector3(); break;
            case Tweening.TweenType.LocalRotation: transform.localEuler = value.AsVector3(); break;
            case Tweening.TweenType.Scale: transform.localScale = value.AsVector3(); break;
            case Tweening.TweenType.Color when GetOwnMaterial(transform) is { } material: material.color = new(value.X, value.Y, value.Z, value.W); break;
        }
    }

    /// <summary>Other renderers with the same material keep their colour.</summary>
    private static Material? GetOwnMaterial(Transform transform)
    {
        var renderer = transform.GetComponent<Renderer>();
        // Replaces the renderer's material before it is returned, so that a colour change reaches
        // the copy. Get comes through here too, so reading can also cause the copy.
        if (renderer?.material is { path: not "" } shared) renderer.material = Asset.Copy(shared);
        return renderer?.material;
    }
}
