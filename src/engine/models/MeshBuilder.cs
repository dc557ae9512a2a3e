using System.Numerics;

namespace Engine.Models;

/// <summary>A vertex of a model. Positive z is up here.</summary>
public struct Corner
{
    public Vector3 position;
    public Vector3 normal;
    public Vector3 outward;
    public Paint paint;

    /// <summary>Brightness of the paint.</summary>
    public float shade;

    /// <summary>Emission.</summary>
    public float glow;

    /// <summary>Visible sky, from 0 to 1 (ambient occlusion).</summary>
    public float sky;
}

/// <summary>
/// Collects the triangles of a model's parts: x right, y forwards, z up, front faces counter-clockwise. It also builds the
/// stand-in, a simplified mesh for shadows and outlines: only the side walls of large parts.
/// </summary>
public sealed class MeshBuilder(float detail, bool forBattle)
{
    public List<Corner> corners = [];
    public List<int> triangles = [];
    public readonly List<(Vector3 position, Vector3 outward)> standInCorners = [];
    public readonly List<int> standInTriangles = [];

    /// <summary>For the battle, seen small and from above: round things have fewer sides, and hidden bevels are left out.</summary>
    public readonly bool forBattle = forBattle;

    public Matrix4x4 place { get; private set; } = Matrix4x4.Identity;
    public Paint paint;
    public float shade = 1;
    public float glow;

    /// <summary>Left out of the stand-in, because it is too small.</summary>
    public bool small;

    private const float thinnest = 0.1f;
    private readonly Stack<Matrix4x4> _places = new();

    /// <summary>Scales a number of sides by the level of detail.</summary>
    public int Sides(int wanted, int least = 3) => Math.Max(least, (int)MathF.Round(wanted * detail));

    public void Push(in Matrix4x4 inside)
    {
        _places.Push(place);
        place = inside * place;
    }

    public void Push(Vector3 at) => Push(Matrix4x4.CreateTranslation(at));

    public void Pop() => place = _places.Pop();

    public void Use(Paint slot, float shadeOfPaint = 1, float ownLight = 0)
    {
        paint = slot;
        shade = shadeOfPaint;
        glow = ownLight;
    }

    public int Add(Vector3 position, Vector3 normal)
    {
        var turned = Vector3.Normalize(Vector3.TransformNormal(normal, place));
        corners.Add(
            new()
            {
                position = Vector3.Transform(position, place),
                normal = turned,
                outward = turned,
                paint = paint,
                shade = shade,
                glow = glow,
                sky = 1,
            }
        );
        return corners.Count - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        if (place.GetDeterminant() < 0)
            (b, c) = (c, b); // mirroring reverses the winding
        triangles.AddRange([a, b, c]);
    }

    public void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    /// <summary>Adds a flat quad.</summary>
    public void AddFacet(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var normal = Vector3.Cross(c - a, d - b);
        normal = normal.Length() < 1e-9f ? Vector3.UnitZ : Vector3.Normalize(normal);
        AddQuad(Add(a, normal), Add(b, normal), Add(c, normal), Add(d, normal));
    }

    /// <summary>Adds a flat polygon that faces up or down.</summary>
    public void AddCap(IReadOnlyList<Vector2> outline, float height, bool fromBelow = false)
    {
        int first = corners.Count;
        foreach (var corner in outline)
            Add(new(corner, height), fromBelow ? -Vector3.UnitZ : Vector3.UnitZ);
        foreach (var (a, b, c) in EarClipping.Cut(outline))
            if (fromBelow)
                AddTriangle(first + b, first + a, first + c);
            else
                AddTriangle(first + a, first + b, first + c);
    }

    /// <summary>Adds a part's side wall to the stand-in. It is closed only at the bottom, to cast no shadow on the part.</summary>
    public void AddToStandIn(IReadOnlyList<Vector2> outline, float from, float to, bool isOpen = false)
    {
        if (small || !forBattle)
            return;
        int count = outline.Count,
            first = standInCorners.Count;
        float thickness = Thickness(outline);
        foreach (var (height, lean) in (ReadOnlySpan<(float, float)>)[(from, -0.6f), (to, 0.6f)])
            for (int i = 0; i < count; i++)
            {
                var outwards = Contour.Outwards(outline[(i + count - 1) % count], outline[(i + 1) % count]);
                AddStandInCorner(new(outline[i], height), new(outwards, lean), thickness);
            }
        for (int i = 0; i < count; i++)
        {
            int here = first + i,
                next = first + (i + 1) % count;
            standInTriangles.AddRange([here, next, next + count, here, next + count, here + count]);
        }
        if (isOpen)
            return;
        foreach (var (a, b, c) in EarClipping.Cut(outline))
            standInTriangles.AddRange([first + a, first + b, first + c]);
    }

    /// <summary>Adds a flat ring with an open hole.</summary>
    public void AddRingToStandIn(float innerRadius, float outerRadius)
    {
        if (small || !forBattle)
            return;
        const int sides = 8;
        int first = standInCorners.Count;
        for (int i = 0; i < sides; i++)
        {
            var way = Contour.At(i * MathF.Tau / sides, 1);
            int here = first + i * 2,
                next = first + (i + 1) % sides * 2;
            AddStandInCorner(new(way * innerRadius, 0), new(-way, 0), thinnest);
            AddStandInCorner(new(way * outerRadius, 0), new(way, 0), thinnest);
            standInTriangles.AddRange([here, here + 1, next + 1, here, next + 1, next]);
        }
    }

    /// <summary>Shadow casters are shrunk a little; a thin part must shrink less, or it would vanish.</summary>
    private static float Thickness(IReadOnlyList<Vector2> outline)
    {
        var min = outline[0];
        var max = outline[0];
        foreach (var corner in outline)
        {
            min = Vector2.Min(min, corner);
            max = Vector2.Max(max, corner);
        }
        return Math.Clamp(MathF.Min(max.X - min.X, max.Y - min.Y) / 0.4f, thinnest, 1);
    }

    private void AddStandInCorner(Vector3 position, Vector3 outward, float length) =>
        standInCorners.Add((Vector3.Transform(position, place), Vector3.Normalize(Vector3.TransformNormal(outward, place)) * length));
}
