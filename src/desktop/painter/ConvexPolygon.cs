/*
 * Clips convex polygons against half-planes for the painter. Cut measures the corners' signed
 * distances and calls CutThrough when some lie outside, which rebuilds the polygon and
 * interpolates position, texture coordinates and colour where an edge crosses the line. The
 * corners are stored inside the struct, so assigning a polygon copies it, and callers cut copies
 * freely.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Desktop;

/// <summary>A half-plane: all points whose distance along the normal is positive.</summary>
internal readonly record struct HalfPlane(Vector2 normal, float distance)
{
    /// <summary>
    /// Measures -1 at every point, so that cutting with it leaves nothing.
    /// </summary>
    private static HalfPlane nothing => new(default, 1);

    /// <summary>The half-plane to the left of the line from one point to the other.</summary>
    public static HalfPlane LeftOf(Vector2 from, Vector2 to)
    {
        if (from == to)
            return nothing;
        // The direction turned left by 90 degrees: from (0, 0) to (1, 0) it is (0, 1). Its unit
        // length makes Measure return pixels.
        var normal = Vector2.Normalize(new(from.Y - to.Y, to.X - from.X));
        return new(normal, Vector2.Dot(normal, from));
    }

    /// <summary>
    /// Negating the empty half-plane would make it hold everything, so it stays as it is.
    /// </summary>
    public HalfPlane opposite => this == nothing ? this : new(-normal, -distance);

    public HalfPlane Widen(float by) => this with { distance = distance - by };

    public float Measure(Vector2 point) => Vector2.Dot(normal, point) - distance;
}

/// <summary>A convex polygon with colours and texture coordinates, which can be clipped.</summary>
internal struct ConvexPolygon
{
    /// <summary>
    /// A cut adds at most one corner, so a rectangle has room for twelve cuts.
    /// </summary>
    private const int most = 16;

    [InlineArray(most)]
    private struct Corners
    {
        private PaintVertex _first;
    }

    private Corners _corners;
    private int _count;

    public ConvexPolygon(ReadOnlySpan<PaintVertex> corners)
    {
        corners.CopyTo(_corners);
        _count = corners.Length;
    }

    [UnscopedRef]
    public readonly ReadOnlySpan<PaintVertex> corners => ((ReadOnlySpan<PaintVertex>)_corners)[.._count];

    [UnscopedRef]
    public Span<PaintVertex> cornersToChange => ((Span<PaintVertex>)_corners)[.._count];

    /// <summary>Clips the polygon to a half-plane; false when nothing is left.</summary>
    public bool Cut(in HalfPlane half)
    {
        float least = float.MaxValue,
            most = float.MinValue;
        foreach (ref readonly var corner in corners)
        {
            float distance = half.Measure(corner.position);
            least = MathF.Min(least, distance);
            most = MathF.Max(most, distance);
        }
        if (most <= 0)
            return false;
        if (least < 0)
            CutThrough(half);
        return _count > 2;
    }

    private void CutThrough(in HalfPlane half)
    {
        // Corners are read from a copy, because Add overwrites the stored ones from the start.
        var before = this;
        _count = 0;
        var last = before._corners[before._count - 1];
        float lastDistance = half.Measure(last.position);
        foreach (ref readonly var corner in before.corners)
        {
            float distance = half.Measure(corner.position);
            // Distances of 3 and -1 give the share 0.75. The signs differ here, so the divisor
            // isn't zero.
            if (distance >= 0 != lastDistance >= 0)
                Add(Mix(last, corner, lastDistance / (lastDistance - distance)));
            if (distance >= 0)
                Add(corner);
            last = corner;
            lastDistance = distance;
        }
    }

    private void Add(in PaintVertex corner)
    {
        if (_count < most)
            _corners[_count++] = corner;
    }

    private static PaintVertex Mix(in PaintVertex from, in PaintVertex to, float share) =>
        new(
            Vector2.Lerp(from.position, to.position, share),
            Vector2.Lerp(from.uv, to.uv, share),
            from.color == to.color ? from.color : Color.Lerp(from.color, to.color, share)
        );
}
