/*
 * Draws the triangles into a small depth image from ten tilted directions and one straight down,
 * and keeps those that show in at least one. Apply drives it: each LookFrom projects the corners,
 * clears the shared buffers, paints all triangles and then adds to _seen, which outlives the
 * views. Corners and triangles are addressed by their index in the builder, so its lists must not
 * change until Keep replaces them at the end.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Models;

/// <summary>Removes triangles that the battle camera can never see, by rendering the model from above and from tilted views.</summary>
internal sealed class HiddenFaceRemoval
{
    private const float tilt = 42;
    private const int views = 10;
    private const int size = 220;

    private readonly MeshBuilder _builder;
    private readonly Vector3 _middle;
    private readonly float _reach;
    private readonly bool[] _seen;
    /// <summary>
    /// X and y are in pixels, z is in model units and grows towards the viewer.
    /// </summary>
    private readonly Vector3[] _projected;
    private readonly float[] _depths = new float[size * size];
    /// <summary>
    /// Index of the triangle in front at each pixel, or -1.
    /// </summary>
    private readonly int[] _nearest = new int[size * size];

    private HiddenFaceRemoval(MeshBuilder builder)
    {
        _builder = builder;
        _seen = new bool[builder.triangles.Count / 3];
        _projected = new Vector3[builder.corners.Count];
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var corner in builder.corners)
        {
            min = Vector3.Min(min, corner.position);
            max = Vector3.Max(max, corner.position);
        }
        _middle = (min + max) / 2;
        // No corner is further than half the diagonal from the middle, so the model fits the image
        // from every direction. The addition keeps the divisor above zero when all corners
        // coincide.
        _reach = (max - min).Length() / 2 + 0.01f;
    }

    public static void Apply(MeshBuilder builder)
    {
        if (builder.triangles.Count == 0)
            return;
        var removal = new HiddenFaceRemoval(builder);
        for (int view = 0; view < views; view++)
            removal.LookFrom(view * MathF.Tau / views, float.DegreesToRadians(tilt));
        removal.LookFrom(0, 0);
        MeshPostProcessing.Keep(builder, triangle => removal._seen[triangle]);
    }

    // The runtime would run these loops unoptimised until the game has started, which is when most models are built.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void LookFrom(float angle, float lean)
    {
        var round = Contour.At(angle, MathF.Sin(lean));
        var down = MathF.Cos(lean);
        // Points from the model to the viewer; without lean it is straight up.
        var z = new Vector3(round, down);
        var side = Contour.At(angle + MathF.PI / 2, 1);
        var x = Vector3.Normalize(Vector3.Cross(new Vector3(side, 0.001f), z));
        // This order keeps the image right-handed, so counter-clockwise faces that look at the
        // viewer get a positive area in Corners.
        var y = Vector3.Cross(z, x);
        for (int i = 0; i < _projected.Length; i++)
        {
            var point = _builder.corners[i].position - _middle;
            _projected[i] = new(
                (Vector3.Dot(point, x) / _reach + 1) * size / 2,
                (Vector3.Dot(point, y) / _reach + 1) * size / 2,
                Vector3.Dot(point, z)
            );
        }
        Array.Fill(_depths, float.MinValue);
        Array.Fill(_nearest, -1);
        for (int triangle = 0; triangle < _seen.Length; triangle++)
            Paint(triangle);
        foreach (int triangle in _nearest)
            if (triangle >= 0)
                _seen[triangle] = true;
        // Runs after all painting, because it compares with the finished depths.
        for (int triangle = 0; triangle < _seen.Length; triangle++)
            _seen[triangle] |= SlippedThrough(triangle);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private (Vector3 a, Vector3 b, Vector3 c, float area) Corners(int triangle)
    {
        var a = _projected[_builder.triangles[triangle * 3]];
        var b = _projected[_builder.triangles[triangle * 3 + 1]];
        var c = _projected[_builder.triangles[triangle * 3 + 2]];
        return (a, b, c, (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Paint(int triangle)
    {
        var (a, b, c, area) = Corners(triangle);
        if (area <= 1e-4f)
            return; // back face
        var min = Vector3.Min(a, Vector3.Min(b, c));
        var max = Vector3.Max(a, Vector3.Max(b, c));
        Vector3 ab = b - a,
            ac = c - a;
        int first = Math.Max(0, (int)min.X),
            last = Math.Min(size - 1, (int)max.X + 1);
        for (int j = Math.Max(0, (int)min.Y); j <= Math.Min(size - 1, (int)max.Y + 1); j++)
        {
            float y = j + 0.5f - a.Y;
            float fromU = y * ac.X,
                fromV = ab.X * y;
            for (int i = first; i <= last; i++)
            {
                float x = i + 0.5f - a.X;
                // Not yet divided; the area is positive here, so the signs already hold.
                float u = x * ac.Y - fromU,
                    v = fromV - ab.Y * x;
                if (u < 0 || v < 0) // before the divisions, which take longest
                    continue;
                u /= area;
                v /= area;
                if (u + v > 1)
                    continue;
                float depth = a.Z + u * ab.Z + v * ac.Z;
                ref float nearest = ref _depths[j * size + i];
                // At equal depth the triangle painted first stays.
                if (depth <= nearest)
                    continue;
                nearest = depth;
                _nearest[j * size + i] = triangle;
            }
        }
    }

    /// <summary>Too small to cover a pixel's centre, but not hidden.</summary>
    private bool SlippedThrough(int triangle)
    {
        var (a, b, c, area) = Corners(triangle);
        // The area is doubled, so 3 means 1.5 pixels; larger triangles have to win a pixel in
        // Paint.
        if (area is <= 1e-4f or >= 3)
            return false;
        var middle = (a + b + c) / 3;
        int x = Math.Clamp((int)middle.X, 0, size - 1),
            y = Math.Clamp((int)middle.Y, 0, size - 1);
        // An unpainted pixel holds float.MinValue, so the triangle counts as seen there; otherwise
        // it may lie up to 0.012 behind the surface.
        return middle.Z > _depths[y * size + x] - 0.012f;
    }
}
