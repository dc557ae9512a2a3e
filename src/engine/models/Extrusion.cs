/*
 * Add derives inset rings from one outline and Join connects them in pairs, from the bottom up,
 * before the caps close the ends. Join walks the rings by the corner indices of the outline, so
 * Contour.Inset has to return as many corners as it gets. The normals come from the outline alone
 * and serve all rings; only the lean of a ring tilts them up or down.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>Extrudes an outline upwards. A bevel is one strip with the normals of its neighbouring faces, so that it looks round.</summary>
internal readonly struct Extrusion
{
    /// <summary>Cosine of about 35 degrees: edges that meet at a smaller angle are shaded smoothly.</summary>
    private const float sameFace = 0.82f;

    /// <summary>
    /// The lean holds the outward part of the normal in X and the upward part in Y.
    /// </summary>
    private readonly record struct Ring(Vector2[] outline, float height, Vector2 lean);

    private readonly MeshBuilder _builder;
    private readonly Vector2[] _outline;
    private readonly Vector2[] _normals;
    private readonly bool _edged;

    private Extrusion(MeshBuilder builder, Vector2[] outline, bool edged)
    {
        _builder = builder;
        _outline = outline;
        _edged = edged;
        _normals = new Vector2[outline.Length];
        for (int i = 0; i < outline.Length; i++)
        {
            var before = Edge(i - 1);
            var after = Edge(i);
            _normals[i] = Contour.Direction(before + after);
        }
    }

    public static void Add(
        MeshBuilder builder,
        Vector2[] outline,
        float from,
        float to,
        float bevel,
        float taper = 0,
        float lowerBevel = 0,
        bool edged = false,
        bool closed = false
    )
    {
        var top = taper == 0 ? outline : Contour.Inset(outline, taper);
        var cap = bevel == 0 ? top : Contour.Inset(top, bevel);
        var bottom = lowerBevel == 0 ? outline : Contour.Inset(outline, lowerBevel);
        // A taper tilts the wall's normal upwards: 0.5 over a height of 1 gives about (0.89,
        // 0.45). The minimum of 0.01 avoids a division by zero.
        var side = Vector2.Normalize(new(1, taper / MathF.Max(0.01f, to - from)));
        var extrusion = new Extrusion(builder, outline, edged);
        if (lowerBevel > 0)
            extrusion.Join(new(bottom, from, Vector2.Normalize(new(1, -2))), new(outline, from + lowerBevel, side));
        extrusion.Join(new(outline, from + lowerBevel, side), new(top, to - bevel, side));
        // The normal ends straight up, like that of the cap, so no edge shows between them.
        if (bevel > 0)
            extrusion.Join(new(top, to - bevel, side), new(cap, to, Vector2.UnitY));
        builder.AddCap(cap, to);
        if (closed)
            builder.AddCap(bottom, from, fromBelow: true);
    }

    private void Join(Ring lower, Ring upper)
    {
        for (int i = 0; i < _outline.Length; i++)
        {
            int next = (i + 1) % _outline.Length;
            var face = Edge(i);
            var start = Bend(_normals[i], face);
            var end = Bend(_normals[next], face);
            _builder.AddQuad(
                AddCorner(lower, i, start),
                AddCorner(lower, next, end),
                AddCorner(upper, next, end),
                AddCorner(upper, i, start)
            );
        }
    }

    private int AddCorner(Ring ring, int index, Vector2 normal) =>
        _builder.Add(new(ring.outline[index], ring.height), new(normal * ring.lean.X, ring.lean.Y));

    /// <summary>
    /// The shared normal lies halfway between two faces, so the limit allows a turn of about 70
    /// degrees: an octagon (22.5 from the shared normal, cosine 0.92) is smooth, a square (45,
    /// 0.71) is not.
    /// </summary>
    private Vector2 Bend(Vector2 shared, Vector2 face) => _edged || Vector2.Dot(shared, face) < sameFace ? face : shared;

    /// <summary>
    /// Wraps around, so with four corners index -1 is the edge from corner 3 to corner 0.
    /// </summary>
    private Vector2 Edge(int index)
    {
        int count = _outline.Length,
            from = (index + count) % count;
        return Contour.Outwards(_outline[from], _outline[(from + 1) % count]);
    }
}
