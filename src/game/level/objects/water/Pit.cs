using System.Numerics;

namespace Game;

/// <summary>
/// A hole in the floor, in the counter-clockwise outline of its collider. Submeshes: the wall, the bottom, and over the opening a face that
/// hides the floor.
/// </summary>
public abstract class Pit : Component, IBakedShape, IAuthoredCheck
{
    /// <summary>Vertex colour of the wall's upper edge.</summary>
    public Color topColor = Color.white;
    public Color bottomColor = Color.white;
    public float depth = 1;

    protected Vector2[] outline => Polygon.MakeCounterClockwise(GetComponent<PolygonCollider>()!.path);

    public virtual SheetMistake? FindMistake() => PitOutline.FindMistake(this);

    protected override void OnCreate() => this.RefreshUnlessBaked();

    public void Refresh()
    {
        if (GetComponent<MeshRenderer>() is not { } renderer)
            return;
        float textureWidth = renderer.material?.textureScale.X ?? 1;
        renderer.mesh = MeshCombination.Combine((CreateEdgeMesh(textureWidth), 0), (CreateBottomMesh(), depth), (CreateCutoutMesh(), 0));
    }

    protected abstract Mesh CreateBottomMesh();

    /// <summary>The texture repeats a whole number of times round the wall.</summary>
    public Mesh CreateEdgeMesh(float uvScaleX)
    {
        var points = outline;
        int count = points.Length;
        var lengths = new float[count + 1];
        for (int i = 0; i < count; i++)
            lengths[i + 1] = lengths[i] + Vector2.Distance(points[i], points[(i + 1) % count]);
        float stretch = Maths.RoundToInt(lengths[count] / uvScaleX) * uvScaleX / lengths[count];

        var vertices = new Vector3[2 * count + 2];
        var uv = new Vector2[vertices.Length];
        var colors = new Color32[vertices.Length];
        var triangles = new int[6 * count];
        for (int top = 0, bottom = count + 1; top <= count; top++, bottom++)
        {
            vertices[top] = new(points[top % count], 0);
            vertices[bottom] = new(points[top % count], depth);
            uv[top] = new(stretch * lengths[top], 0);
            uv[bottom] = new(stretch * lengths[top], depth);
            colors[top] = topColor;
            colors[bottom] = bottomColor;
            if (top < count)
                new[] { top, bottom, top + 1, top + 1, bottom, bottom + 1 }.CopyTo(triangles, 6 * top);
        }
        var mesh = new Mesh
        {
            vertices = vertices,
            uv = uv,
            colors = colors,
            triangles = [triangles],
        };
        mesh.RecalculateNormals();
        var seam = mesh.normals[0].Slerp(mesh.normals[count], 0.5f);
        mesh.normals[0] = mesh.normals[count] = mesh.normals[count + 1] = mesh.normals[2 * count + 1] = seam;
        return mesh;
    }

    public Mesh CreateCutoutMesh()
    {
        List<Vector2> points = [.. outline.Reverse()];
        return new()
        {
            vertices = [.. points.Select(static point => new Vector3(point, 0))],
            uv = [.. points],
            colors = [.. points.Select(static _ => new Color32(128, 128, 128))], // leaves a floor's colour as it is
            triangles = [Triangulator.Triangulate(points) ?? []],
        };
    }
}

/// <summary>A dry pit.</summary>
public sealed class PitBasic : Pit
{
    protected override Mesh CreateBottomMesh() => CreateCutoutMesh();
}

/// <summary>A pond. Its bottom has two submeshes, the water and the foam.</summary>
public sealed class PitWater : Pit
{
    public WaterMeshGenerator waterMeshGenerator = new();

    public override SheetMistake? FindMistake() => base.FindMistake() ?? waterMeshGenerator.FindMistake(this);

    protected override Mesh CreateBottomMesh() => waterMeshGenerator.GetWaterMesh(outline);
}
