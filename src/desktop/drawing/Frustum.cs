/*
 * Tells whether an axis-aligned box may be in view: the constructor derives five planes from the
 * matrix, and Touches rejects a box that lies wholly outside one of them. There is no far plane,
 * and a box near a corner of the frustum can pass although it is outside.
 */
using System.Numerics;

namespace Desktop;

/// <summary>A view frustum, as planes whose normals point inwards.</summary>
internal struct Frustum
{
    private Vector4 _left;
    private Vector4 _right;
    private Vector4 _bottom;
    private Vector4 _top;
    private Vector4 _near;

    /// <summary>From a world-to-clip matrix whose depth runs from 0 to 1, or from -1 to 1.</summary>
    public Frustum(in Matrix4x4 m, bool depthFromMinusOne = false)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        // Inside means -w <= x <= w, hence w + x >= 0 and w - x >= 0. The planes need no
        // normalizing, as only the sign is used.
        _left = w + x;
        _right = w - x;
        _bottom = w + y;
        _top = w - y;
        _near = new(m.M13, m.M23, m.M33, m.M43);
        if (depthFromMinusOne)
            _near += w;
    }

    public readonly bool Touches(in Bounds box)
    {
        var half = box.size / 2;
        return Inside(_left, box.center, half)
            && Inside(_right, box.center, half)
            && Inside(_bottom, box.center, half)
            && Inside(_top, box.center, half)
            && Inside(_near, box.center, half);
    }

    private static bool Inside(Vector4 plane, Vector3 center, Vector3 half)
    {
        var normal = new Vector3(plane.X, plane.Y, plane.Z);
        // Tests the corner farthest along the normal. With normal (1, 0, 0), W 1, centre x -1.5
        // and half x 1, the sum is 0.5: still touching.
        return Vector3.Dot(normal, center) + plane.W + Vector3.Dot(Vector3.Abs(normal), half) >= 0;
    }
}
