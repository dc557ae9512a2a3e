using System.Numerics;

namespace Utilities.Input;

/// <summary>A sphere that makes an object clickable or touchable. The physics of a match only uses 2D colliders.</summary>
public sealed class SphereCollider : Component
{
    public readonly record struct Hit(SphereCollider? collider, Vector3 point, float distance);

    public const float farthest = 1000;

    public float radius = 0.5f;
    public Vector3 offset;

    private static readonly List<SphereCollider> _active = [];

    protected override void OnEnable() => _active.Add(this);

    protected override void OnDisable() => _active.Remove(this);

    /// <summary>The nearest collider that the ray hits on the layers of the mask.</summary>
    public static bool Raycast(Ray ray, int layers, out Hit nearest)
    {
        nearest = new(null, default, farthest);
        foreach (var collider in _active)
            if ((layers >> collider.sceneObject.layer & 1) != 0 && collider.Raycast(ray, out var hit) && hit.distance <= nearest.distance)
                nearest = hit;
        return nearest.collider != null;
    }

    /// <summary>Whether the ray hits the sphere from outside.</summary>
    public bool Raycast(Ray ray, out Hit hit)
    {
        var toCenter = transform.ToWorld(offset) - ray.origin;
        float along = Vector3.Dot(toCenter, ray.direction),
            worldRadius = radius * transform.scale.MaxComponent();
        float halfChordSquared = worldRadius * worldRadius - (toCenter.LengthSquared() - along * along);
        float distance = along - MathF.Sqrt(MathF.Max(halfChordSquared, 0));
        hit = new(this, ray.origin + ray.direction * distance, distance);
        return isActive && halfChordSquared >= 0 && distance is >= 0 and <= farthest;
    }

    protected override void OnEditorDraw()
    {
        EditorView.space = transform.worldMatrix;
        EditorView.DrawSphere(offset, radius);
    }
}
