using System.Numerics;

namespace Game;

/// <summary>
/// A notch in a rock's upper edge. Its two zigzag outlines are cut out of the side and of the top; the mesh of the crack joins the two cuts.
/// </summary>
public sealed class RockCrack
{
    /// <summary>The notch in the top, in the rock's space.</summary>
    public readonly List<Vector2> topVertices = [];

    /// <summary>The notch in the unrolled side: the distance along the perimeter, and the height.</summary>
    public readonly List<Vector2> sideVertices = [];

    /// <summary>The vertices of the top's and the side's mesh along the cuts, and where they lie.</summary>
    public readonly List<int> topVertexIndices = [];
    public readonly List<int> sideVertexIndices = [];
    public List<Vector3> createdSideVertices = [];
    public List<Vector3> createdTopVertices = [];

    /// <summary>How far the notch in the top reaches out over the edge, so that it cuts it for certain.</summary>
    private const float overhang = 0.01f;
    private const int mostBends = 3;

    public RockCrack(
        float width,
        float height,
        float depth,
        float center,
        float rockHeight,
        List<RockHorizontalSubdivision> horizontalSubdivisions
    )
    {
        CreateCrackPattern(sideVertices, width, height, 0);
        Move(sideVertices, new(center, rockHeight));
        CreateCrackPattern(topVertices, width, depth, overhang);
        Move(topVertices, new(center, 0));

        int first = GetHorizontalSubdivisionIndex(topVertices[0], horizontalSubdivisions),
            last = GetHorizontalSubdivisionIndex(topVertices[^1], horizontalSubdivisions);
        for (int i = 0; i < topVertices.Count; i++)
            topVertices[i] = ConvertPerimeterPositionToTopPosition(topVertices[i], horizontalSubdivisions);
        // The outline closes round the corners that the opening spans.
        for (int i = last; i < first; i++)
            topVertices.Add(horizontalSubdivisions[i].position + overhang * horizontalSubdivisions[i].normal);
    }

    /// <summary>
    /// The side's cut is carried across the top's cut: from each pair of opposite points to the next, and at last to the tip.
    /// </summary>
    public Mesh CreateMesh()
    {
        int points = createdSideVertices.Count,
            half = createdTopVertices.Count / 2;
        if (points < 2 || half == 0)
            return new();
        var vertices = new List<Vector3>(createdSideVertices);
        var triangles = new List<int>();
        Matrix4x4.Invert(CreatePointMatrix(createdTopVertices[0], createdTopVertices[^1]), out var toProfile);
        for (int ring = 1; ring < half; ring++)
        {
            var place = toProfile * CreatePointMatrix(createdTopVertices[ring], createdTopVertices[^(ring + 1)]);
            int previous = vertices.Count - points,
                current = vertices.Count;
            foreach (var vertex in createdSideVertices)
                vertices.Add(Vector3.Transform(vertex, place));
            for (int i = 0; i < points - 1; i++)
            {
                triangles.AddRange([previous + i + 1, previous + i, current + i]);
                triangles.AddRange([current + i + 1, previous + i + 1, current + i]);
            }
        }
        int tip = vertices.Count;
        vertices.Add(createdTopVertices[half]);
        for (int i = tip - points; i < tip - 1; i++)
            triangles.AddRange([i + 1, i, tip]);
        return new()
        {
            vertices = [.. vertices],
            triangles =
            [
                [.. triangles],
            ],
        };
    }

    /// <summary>Appends an outline from the right end of the opening down to the tip and up to the left end, with up to 3 bends a flank.</summary>
    private static void CreateCrackPattern(List<Vector2> vertices, float width, float height, float offset)
    {
        int bends = Random.Range(0, mostBends + 1);
        Vector2 right = new(width / 2, offset),
            left = new(-width / 2, offset),
            tip = new(float.Lerp(-width / 2, width / 2, Random.Value()), -height);
        vertices.Add(right);
        AddFlank(right, tip);
        vertices.Add(tip);
        AddFlank(tip, left);
        vertices.Add(left);
        for (int i = 0; i < bends; i++)
            ConfigureBend(vertices, i + 1, vertices.Count - i - 2, width);

        void AddFlank(Vector2 from, Vector2 to)
        {
            float step = 1f / (bends + 1),
                apart = 0.75f * step;
            for (int i = 0; i < bends; i++)
                vertices.Add(Vector2.Lerp(from, to, Random.Range(apart + step * i, step * (i + 2) - apart)));
        }
    }

    /// <summary>Shifts two opposite points together, and each a little on its own.</summary>
    private static void ConfigureBend(List<Vector2> vertices, int bendIndex0, int bendIndex1, float width)
    {
        float both = Random.Range(-0.15f, 0.15f) * width,
            first = Random.Range(-0.1f, 0.1f) * width,
            second = Random.Range(-0.1f, 0.1f) * width;
        vertices[bendIndex0] += new Vector2(both + first, 0);
        vertices[bendIndex1] += new Vector2(both + second, 0);
    }

    private static void Move(List<Vector2> vertices, Vector2 way)
    {
        for (int i = 0; i < vertices.Count; i++)
            vertices[i] += way;
    }

    /// <summary>The station at the end of the stretch in which the place lies.</summary>
    private static int GetHorizontalSubdivisionIndex(Vector2 perimeterPosition, List<RockHorizontalSubdivision> stations)
    {
        int index = 1;
        while (index < stations.Count - 1 && perimeterPosition.X >= stations[index].x)
            index++;
        return index;
    }

    /// <param name="perimeterPosition">The distance along the perimeter, and how far out from it.</param>
    private static Vector2 ConvertPerimeterPositionToTopPosition(Vector2 perimeterPosition, List<RockHorizontalSubdivision> stations)
    {
        int index = GetHorizontalSubdivisionIndex(perimeterPosition, stations);
        RockHorizontalSubdivision from = stations[index - 1],
            to = stations[index];
        float share = Math.Clamp((perimeterPosition.X - from.x) / (to.x - from.x), 0, 1);
        return Vector2.Lerp(from.position, to.position, share) + from.normal.Slerp(to.normal, share) * perimeterPosition.Y;
    }

    /// <summary>Places a segment of length 1 along z on the one between two points.</summary>
    private static Matrix4x4 CreatePointMatrix(Vector3 point0, Vector3 point1) =>
        Matrix4x4.CreateScale(Vector3.Distance(point0, point1))
        * Matrix4x4.CreateFromQuaternion(Euler.LookAlong(point1 - point0, Vector3.UnitZ))
        * Matrix4x4.CreateTranslation((point0 + point1) / 2);
}
