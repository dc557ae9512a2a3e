using System.Numerics;

namespace Game;

/// <summary>
/// Bakes ambient occlusion into the vertex colours of the ground: it subdivides the floors and darkens vertices near walls.
/// Colliders remain unchanged. Later edits of a floor would remove the effect, so this step must be the last.
/// </summary>
public sealed class AmbientOcclusion : RecipeStep
{
    public float spacing = 4;
    public float tolerance = 0.01f;

    /// <summary>Distance from a wall at which the darkening ends.</summary>
    public float reach = 6;

    /// <summary>Darkening right at the wall, from 0 to 1.</summary>
    public float darkness = 0.2f;

    public override string? Run(ArenaBake bake)
    {
        var walls = bake
            .plan.edges.Where(static edge => edge.sector!.floorHeight == 0 && edge.reverse?.sector!.floorHeight > 0)
            .Select(static edge => edge.line)
            .ToList();
        foreach (var sector in bake.plan.sectors)
            if (sector.floorHeight == 0)
                sector.sceneSector!.ShowFloor(MakeDetailed(sector.sceneSector.inner.floorMesh!, sector.center, walls));
        return null;
    }

    private Mesh MakeDetailed(Mesh plain, Vector3 center, List<IntLine2D> walls)
    {
        // An outline with bridges to its holes repeats vertices; the subdivision needs each only once.
        var vertices = plain.vertices.Distinct().ToList();
        var triangles = plain.triangles[0].Select(corner => vertices.IndexOf(plain.vertices[corner])).ToList();
        for (int i = 0; i < vertices.Count; i++)
            vertices[i] += center; // in world space, so that neighbouring floors get the same grid
        MeshSubdivision.SubdivideMesh(vertices, triangles, spacing, tolerance);

        var mesh = new Mesh
        {
            vertices = [.. vertices.Select(vertex => vertex - center)],
            colors = [.. vertices.Select(vertex => GetShade(vertex.AsVector2(), walls))],
            triangles =
            [
                [.. triangles.Chunk(3).Where(corners => HasArea(vertices, corners)).SelectMany(static corners => corners)],
            ],
        };
        mesh.RecalculateNormals();
        return mesh;
    }

    private Color32 GetShade(Vector2 place, List<IntLine2D> walls)
    {
        float nearest = reach;
        foreach (var wall in walls)
            nearest = MathF.Min(
                nearest,
                Vector2.Distance(
                    place,
                    Line2D.GetClosestPoint(wall.point0 * IntVector2.worldScale, wall.point1 * IntVector2.worldScale, place)
                )
            );
        float shade = 0.5f * (1 - darkness * (1 - nearest / reach)); // 0.5 is the unchanged colour
        return new Color(shade, shade, shade);
    }

    private static bool HasArea(List<Vector3> vertices, int[] corners) =>
        Vector3.Cross(vertices[corners[1]] - vertices[corners[0]], vertices[corners[2]] - vertices[corners[0]]).LengthSquared() > 1e-8f;
}
