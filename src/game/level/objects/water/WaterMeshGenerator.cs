using System.Numerics;

namespace Game;

/// <summary>Makes the surface of a pond from its outline: fine triangles that know their distance to the shore, and a strip of foam.</summary>
public sealed class WaterMeshGenerator
{
    /// <summary>Largest area of a triangle.</summary>
    public float maximumTriangleArea = 2;

    /// <summary>Width of the foam.</summary>
    public float foamSkirtOffset = 1;

    /// <summary>Distance from the foam at which the vertex colour's green is 1.</summary>
    public float maxFoamSkirtDistance = 1;

    /// <summary>Distance from the shore at which the vertex colour's red is 1.</summary>
    public float maxEdgeDistance = 4;
    public float foamSkirtTextureScale = 1;

    private const float foamHeight = 0.1f;
    private const float leastTriangleArea = 0.01f;
    private const float leastFoamSkirtOffset = 0.05f;

    /// <summary>The triangulation needs room between the shore and the foam, and an end to its refinement.</summary>
    public SheetMistake? FindMistake(Component water)
    {
        if (!(maximumTriangleArea >= leastTriangleArea))
            return new(water, $"maximumTriangleArea is {leastTriangleArea} or more");
        return foamSkirtOffset >= leastFoamSkirtOffset ? null : new(water, $"foamSkirtOffset is {leastFoamSkirtOffset} or more");
    }

    /// <summary>The surface and the foam are submeshes.</summary>
    /// <param name="points">The shore, counter-clockwise.</param>
    public Mesh GetWaterMesh(Vector2[] points)
    {
        var normals = Polygon.GetPolygonNormals(points);
        Vector2[] inner = [.. points.Select((point, i) => point - normals[i] * foamSkirtOffset)];
        var (places, triangles) = WaterTriangulation.Triangulate(points, inner, maximumTriangleArea);
        var surface = new Mesh
        {
            vertices = [.. places.Select(static place => new Vector3(place, 0))],
            uv = places,
            colors =
            [
                .. places.Select(place =>
                    (Color32)
                        new Color(
                            Math.Min(GetDistanceToPerimeter(points, place) / maxEdgeDistance, 1),
                            Math.Min(GetDistanceToPerimeter(inner, place) / maxFoamSkirtDistance, 1),
                            0,
                            0
                        )
                ),
            ],
            triangles = [triangles],
        };
        var foam = Triangulator.CreateMeshStrip(points, inner, foamSkirtOffset, foamSkirtTextureScale);
        return MeshCombination.Combine((surface, 0), (foam, -foamHeight));
    }

    /// <summary>0 for a point to the right of the nearest edge, which is outside of a counter-clockwise ring.</summary>
    public static float GetDistanceToPerimeter(Vector2[] perimeter, Vector2 point)
    {
        float best = float.MaxValue;
        bool isOutside = false;
        for (int i = 0; i < perimeter.Length; i++)
        {
            var edge = new Line2D(perimeter[i > 0 ? i - 1 : perimeter.Length - 1], perimeter[i]);
            float distance = Vector2.DistanceSquared(edge.GetClosestPoint(point), point);
            if (distance >= best)
                continue;
            best = distance;
            isOutside = edge.PointIsInside(point);
        }
        return isOutside ? 0 : MathF.Sqrt(best);
    }
}
