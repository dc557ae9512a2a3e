using System.Numerics;

namespace Game;

/// <summary>
/// Lays a broad soft shade round everything that stands on the level floors: they get corners on a grid, and each corner is
/// the darker the nearer a wall is. Only what is drawn changes, the colliders keep their plain outlines. An edit of a floor
/// takes its detail away, so this step comes last.
/// </summary>
public sealed class AmbientOcclusion : RecipeStep
{
    public float spacing = 4;
    public float tolerance = 0.01f;

    /// <summary>How far from a wall the shade reaches, and how dark it is at the foot.</summary>
    public float reach = 6;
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
        // An outline with bridges to its holes visits corners twice; the grid wants each once.
        var vertices = plain.vertices.Distinct().ToList();
        var triangles = plain.triangles[0].Select(corner => vertices.IndexOf(plain.vertices[corner])).ToList();
        for (int i = 0; i < vertices.Count; i++)
            vertices[i] += center; // the grid is that of the world, so that neighbours meet
        MeshSubdivision.SubdivideMesh(vertices, triangles, spacing, tolerance);

        var mesh = new Mesh
        {
            vertices = [.. vertices.Select(vertex => vertex - center)],
            colors = [.. vertices.Select(vertex => GetShade(new(vertex.X, vertex.Y), walls))],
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
        float shade = 0.5f * (1 - darkness * (1 - nearest / reach)); // half is the floor as it is
        return new Color(shade, shade, shade);
    }

    private static bool HasArea(List<Vector3> vertices, int[] corners) =>
        Vector3.Cross(vertices[corners[1]] - vertices[corners[0]], vertices[corners[2]] - vertices[corners[0]]).LengthSquared() > 1e-8f;
}
