/*
 * Collects coloured line segments in one shared list, which grows until Clear empties it. Boxes
 * and spheres are broken into segments that pass through DrawLine, which applies the current space
 * and colour at once, so changing either affects only later lines. Begin restores both defaults
 * but keeps the lines.
 */
using System.Numerics;

namespace Engine;

/// <summary>Gizmos: debug lines over the finished picture for level designers. Components draw them in OnEditorDraw.</summary>
public static class EditorView
{
    internal readonly record struct Line(Vector3 from, Vector3 to, Color color);

    /// <summary>Whether the window shows them.</summary>
    public static bool visible { get; set; }
    public static Color color { get; set; } = Color.white;

    /// <summary>The coordinate system of the lines; reset to world space for each component.</summary>
    public static Matrix4x4 space { get; set; } = Matrix4x4.Identity;

    /// <summary>
    /// A view of the list's own memory, not a copy: add or clear no lines while using it.
    /// </summary>
    internal static ReadOnlySpan<Line> lines => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_lines);

    private const int circlePoints = 24;
    private static readonly List<Line> _lines = [];

    public static void DrawLine(Vector3 from, Vector3 to) =>
        _lines.Add(new(Vector3.Transform(from, space), Vector3.Transform(to, space), color));

    public static void DrawSphere(Vector3 center, float radius)
    {
        DrawCircle(center, Vector3.UnitX * radius, Vector3.UnitY * radius);
        DrawCircle(center, Vector3.UnitY * radius, Vector3.UnitZ * radius);
        DrawCircle(center, Vector3.UnitZ * radius, Vector3.UnitX * radius);
    }

    public static void DrawBox(Vector3 center, Vector3 size)
    {
        // Each pass draws one edge along each axis, twelve in all. The two bits of edge choose the
        // corner: edge 1 gives first 0.5 and second -0.5.
        for (int edge = 0; edge < 4; edge++)
        {
            float first = (edge & 1) - 0.5f,
                second = (edge >> 1) - 0.5f;
            DrawLine(center + size * new Vector3(-0.5f, first, second), center + size * new Vector3(0.5f, first, second));
            DrawLine(center + size * new Vector3(first, -0.5f, second), center + size * new Vector3(first, 0.5f, second));
            DrawLine(center + size * new Vector3(first, second, -0.5f), center + size * new Vector3(first, second, 0.5f));
        }
    }

    internal static void Clear() => _lines.Clear();

    /// <summary>Resets the colour and space that the last component has set.</summary>
    internal static void Begin()
    {
        color = Color.white;
        space = Matrix4x4.Identity;
    }

    /// <summary>
    /// The lengths of right and up set the radius. With 24 steps of 15 degrees, the last point
    /// meets the first, up to rounding.
    /// </summary>
    private static void DrawCircle(Vector3 center, Vector3 right, Vector3 up)
    {
        var last = center + right;
        for (int i = 1; i <= circlePoints; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / circlePoints);
            var next = center + right * cosine + up * sine;
            DrawLine(last, next);
            last = next;
        }
    }
}
