using System.Numerics;

namespace Game;

/// <summary>The picture of a zone sector: its area, and a band along the inner side of its outline. A server never builds it.</summary>
/// <param name="outline">Clockwise.</param>
public sealed class RedzoneSectorMesh(Vector2[] outline) : Mesh
{
    private const float edgeWidth = 0.36f;

    protected override void OnBuild()
    {
        int corners = outline.Length;
        Vector2[] inwards = Polygon.GetPolygonNormals(outline);
        var points = new Vector3[2 * corners]; // the outline, then the inner side of the band
        var band = new List<int>(6 * corners);
        for (int i = 0; i < corners; i++)
        {
            int next = (i + 1) % corners;
            points[i] = new(outline[i], 0);
            points[corners + i] = new(outline[i] + inwards[i] * edgeWidth, 0);
            band.AddRange([i, next, corners + next, i, corners + next, corners + i]);
        }
        var colors = new Color32[points.Length];
        Array.Fill(colors, Color.white);
        int[] area = Triangulator.Triangulate([.. outline]) ?? [];
        Fill(points, new Vector3[points.Length], [], new Vector2[points.Length], colors, [area, [.. band]]);
    }
}
