/*
 * Keeps the greatest height over each cell of a grid seen from above, so space under an overhang
 * counts as filled. The constructor fixes the area and sets it to the floor, Add raises cells
 * triangle by triangle, and Hides then searches around a point for what rises above it. Add all
 * triangles before the first call of Hides, which uses only what the grid holds by then.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Models;

/// <summary>A height map of a model from above, to compute its ambient occlusion.</summary>
internal sealed class HeightMap
{
    private const float cell = 0.03f;
    private const float margin = 0.2f;
    private const int ways = 12;
    private const int steps = 7;

    private readonly Vector2 _corner;
    private readonly int _width;
    private readonly int _height;
    private readonly float _floor;
    private readonly float[] _heights;

    public HeightMap(Vector2 min, Vector2 max, float floor)
    {
        _corner = min - new Vector2(margin);
        _floor = floor;
        // The cast rounds down and the extra cell covers the rest: an extent of 1 gives 1.4 / 0.03
        // = 46.7, so 47 cells.
        _width = (int)((max.X - min.X + 2 * margin) / cell) + 1;
        _height = (int)((max.Y - min.Y + 2 * margin) / cell) + 1;
        _heights = new float[_width * _height];
        Array.Fill(_heights, floor);
    }

    /// <summary>
    /// Winding does not matter, because u and v are divided by the signed area.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // as in HiddenFaceRemoval
    public void Add(Vector3 a, Vector3 b, Vector3 c)
    {
        var p = ToCells(a);
        var q = ToCells(b);
        var r = ToCells(c);
        float area = Cross(q - p, r - p);
        if (MathF.Abs(area) < 1e-5f)
            return;
        var min = Vector2.Min(p, Vector2.Min(q, r));
        var max = Vector2.Max(p, Vector2.Max(q, r));
        for (int y = Math.Max(0, (int)min.Y); y <= Math.Min(_height - 1, (int)max.Y + 1); y++)
        for (int x = Math.Max(0, (int)min.X); x <= Math.Min(_width - 1, (int)max.X + 1); x++)
        {
            var point = new Vector2(x + 0.5f, y + 0.5f);
            float u = Cross(point - p, r - p) / area,
                v = Cross(q - p, point - p) / area;
            // The slack makes neighbouring triangles overlap slightly, so no cell on their common
            // edge is missed.
            if (u < -0.01f || v < -0.01f || u + v > 1.01f)
                continue;
            ref float height = ref _heights[y * _width + x];
            height = MathF.Max(height, a.Z + u * (b.Z - a.Z) + v * (c.Z - a.Z));
        }
    }

    /// <summary>Ambient occlusion: the fraction of the sky that is hidden from a point.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Hides(Vector3 point)
    {
        float hidden = 0;
        for (int way = 0; way < ways; way++)
        {
            var direction = Contour.At(way * MathF.Tau / ways, 1);
            float highest = 0;
            for (int step = 1; step <= steps; step++)
            {
                // Samples lie denser near the point, at 0.036, 0.083, 0.162 and so on up to 0.79.
                float distance = 0.01575f * step * step + 0.02f;
                float rise = HeightAt(point.AsVector2() + direction * distance) - point.Z;
                // Sine of the angle at which the obstacle rises: equal rise and distance give
                // 0.71. Only the highest one per direction counts.
                if (rise > 0)
                    highest = MathF.Max(highest, rise / MathF.Sqrt(rise * rise + distance * distance));
            }
            hidden += highest;
        }
        return hidden / ways;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private float HeightAt(Vector2 place)
    {
        var at = ToCells(place);
        // Tests the sign before the cast, which would turn -0.5 into cell 0.
        return at.X < 0 || at.Y < 0 || at.X >= _width || at.Y >= _height ? _floor : _heights[(int)at.Y * _width + (int)at.X];
    }

    private Vector2 ToCells(Vector3 point) => ToCells(point.AsVector2());

    private Vector2 ToCells(Vector2 point) => (point - _corner) / cell;

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
