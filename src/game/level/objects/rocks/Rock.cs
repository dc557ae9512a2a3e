using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>
/// Turns its path, a clockwise loop, into a rock with cracks. The mesh has a submesh each for the top, the side and the cracks. The bake
/// builds it; a match only draws it.
/// </summary>
public sealed class Rock : LinearPathBehaviour, IBakedShape
{
    public RockSubdivisionConfiguration topConfiguration = new();
    public RockSubdivisionConfiguration bottomConfiguration = new();

    /// <summary>The layers between, from the bottom to the top.</summary>
    public List<RockSubdivisionConfiguration> subdivisions = [];
    public float height = 1;

    /// <summary>The height at which the collider cuts through the rock.</summary>
    public float collisionHeight;

    /// <summary>The same seed always gives the same rock.</summary>
    public int randomSeed;

    /// <summary>Width of a crack's opening along the perimeter.</summary>
    public FloatRange crackWidth;

    /// <summary>How far a crack reaches down the side, as a fraction of the height.</summary>
    public FloatRange crackHeightPercentage;

    /// <summary>How far a crack reaches into the top.</summary>
    public FloatRange crackDepth;

    /// <summary>The chance of a crack in each place that has room for one.</summary>
    public float crackDensity;

    private const float roomForCrack = 1.5f;
    private const float topHeightShare = 0.8f;

    private bool _isCounterClockwise;

    protected override void OnCreate() => this.RefreshUnlessBaked();

    public void Refresh()
    {
        if (GetComponent<MeshRenderer>() is not { } renderer)
            return;
        _isCounterClockwise = Polygon.IsCounterClockwise([
            .. Enumerable.Range(0, path.points).Select(i => path[i]!.localPosition.AsVector2()),
        ]);
        ulong state = Random.state;
        Random.state = (ulong)randomSeed;
        try
        {
            float perimeter = GetPerimeterDistance(out float[] normalizedValues);
            var stations = GetHorizontalSubdivisions(normalizedValues, perimeter);
            var layers = GetVerticalSubdivisions();
            var cracks = CreateCracks(stations, perimeter);
            foreach (var station in stations)
                station.topHeightOffset = topConfiguration.perimeterPointHeightRange.Lerp(Random.Value()) * topHeightShare;

            var clipper = new Clipper64();
            var topVertices = new Dictionary<int, Vector3>();
            var side = new RockSide(this, stations, layers).CreateSideMesh(
                cracks,
                clipper,
                topVertices,
                perimeter,
                GetPerimeterUVScaleValue(perimeter, renderer)
            );
            var top = RockTop.CreateTopMesh(this, cracks, clipper, topVertices);
            renderer.mesh = MeshCombination.Combine(
                (top, 0),
                (side, 0),
                (MeshCombination.Merge(cracks.ConvertAll(static crack => crack.CreateMesh())), 0)
            );
            UpdateCollision(layers);
        }
        finally
        {
            Random.state = state;
        }
    }

    /// <summary>Some seeds give cracks that the side and the top do not fit, or a top with a hole.</summary>
    public string? FindFault() =>
        GetComponent<MeshRenderer>()?.mesh is { } mesh && RockCheck.FindGap(mesh, height) is { } gap
            ? $"has a gap at ({gap.X:0.00}, {gap.Y:0.00}); take another randomSeed than {randomSeed}"
            : null;

    /// <summary>A corner of the outline in the rock's space, clockwise however the path runs.</summary>
    public Vector2 GetPlace(int index) => GetPoint(index).localPosition.AsVector2();

    private LinearPathPoint GetPoint(int index)
    {
        int count = path.points,
            wrapped = (index + count) % count;
        return path[_isCounterClockwise ? count - 1 - wrapped : wrapped]!;
    }

    /// <summary>Returns the length of the outline.</summary>
    /// <param name="normalizedValues">Where each point lies along it, from 0 to 1.</param>
    public float GetPerimeterDistance(out float[] normalizedValues)
    {
        normalizedValues = new float[path.points];
        float distance = 0;
        for (int i = 0; i < path.points; i++)
        {
            normalizedValues[i] = distance;
            distance += Vector2.Distance(GetPoint(i).position.AsVector2(), GetPoint(i + 1).position.AsVector2());
        }
        for (int i = 0; i < path.points; i++)
            normalizedValues[i] /= distance;
        return distance;
    }

    /// <summary>A station for each corner of the outline; the last one closes the ring.</summary>
    public List<RockHorizontalSubdivision> GetHorizontalSubdivisions(float[] normalizedValues, float perimeter)
    {
        var stations = new List<RockHorizontalSubdivision>();
        for (int i = 0; i < path.points; i++)
        {
            Vector2 point = GetPlace(i);
            Vector2 before = Maths.Normalize(point - GetPlace(i - 1)).Perpendicular();
            Vector2 after = Maths.Normalize(GetPlace(i + 1) - point).Perpendicular();
            stations.Add(
                new()
                {
                    x = normalizedValues[i] * perimeter,
                    position = point,
                    normal = -before.Slerp(after, 0.5f),
                }
            );
        }
        stations.Add(
            new()
            {
                x = perimeter,
                position = stations[0].position,
                normal = stations[0].normal,
            }
        );
        return stations;
    }

    public List<RockVerticalSubdivision> GetVerticalSubdivisions()
    {
        var layers = new List<RockVerticalSubdivision> { new(0, bottomConfiguration, Quaternion.Identity, 1) };
        for (int i = 0; i < subdivisions.Count; i++)
        {
            float share = (i + 1f) / (subdivisions.Count + 1);
            var turn = Quaternion.Lerp(Euler.ToRotation(bottomConfiguration.rotation), Euler.ToRotation(topConfiguration.rotation), share);
            layers.Add(new(height * share, subdivisions[i], turn, float.Lerp(bottomConfiguration.scale, topConfiguration.scale, share)));
        }
        layers.Add(new(height, topConfiguration, Quaternion.Identity, 1));
        return layers;
    }

    /// <summary>A factor with which the texture repeats a whole number of times round the rock.</summary>
    public static float GetPerimeterUVScaleValue(float perimeter, MeshRenderer renderer)
    {
        const int side = 1;
        float repeats =
            renderer.materials.Length > side && renderer.materials[side].mainTexture is not null
                ? renderer.materials[side].textureScale.X
                : 1;
        return MathF.Round(repeats * perimeter) / repeats / perimeter;
    }

    /// <summary>The matrix at a height, without the indents and offsets of single points.</summary>
    internal static Matrix4x4 GetLayerMatrix(RockVerticalSubdivision below, RockVerticalSubdivision above, float share)
    {
        share = Math.Clamp(share, 0, 1);
        var turn = Quaternion.Lerp(Euler.ToRotation(below.configuration.rotation), Euler.ToRotation(above.configuration.rotation), share);
        turn *= Quaternion.Lerp(below.additionalRotation, above.additionalRotation, share);
        float scale =
            float.Lerp(below.configuration.scale, above.configuration.scale, share)
            * float.Lerp(below.additionalScale, above.additionalScale, share);
        return Matrix4x4.CreateScale(scale, scale, 1) * Matrix4x4.CreateFromQuaternion(turn);
    }

    /// <summary>The layer above a height; never the lowest one.</summary>
    internal static int FindLayerAbove(List<RockVerticalSubdivision> layers, float height)
    {
        int above = 1;
        while (above < layers.Count - 1 && height >= layers[above].y)
            above++;
        return above;
    }

    private List<RockCrack> CreateCracks(List<RockHorizontalSubdivision> stations, float perimeter)
    {
        var cracks = new List<RockCrack>();
        float room = roomForCrack * crackWidth.max;
        int places = room > 0 ? (int)(perimeter / room) - 1 : 0;
        for (int i = 0; i < places; i++)
        {
            if (Random.Value() > crackDensity)
                continue;
            float width = crackWidth.Lerp(Random.Value()),
                crackHeight = crackHeightPercentage.Lerp(Random.Value()) * height,
                depth = crackDepth.Lerp(Random.Value());
            cracks.Add(new(width, crackHeight, depth, room * (i + 0.5f), height, stations));
        }
        return cracks;
    }

    private void UpdateCollision(List<RockVerticalSubdivision> layers)
    {
        if (GetComponent<PolygonCollider>() is not { } collider)
            return;
        float cut = Math.Clamp(collisionHeight, 0, height);
        int above = FindLayerAbove(layers, cut);
        var matrix = GetLayerMatrix(
            layers[above - 1],
            layers[above],
            (cut - layers[above - 1].y) / (layers[above].y - layers[above - 1].y)
        );
        var outline = new Vector2[path.points];
        for (int i = 0; i < outline.Length; i++)
            outline[i] = Vector3.Transform(new Vector3(GetPlace(i), -cut), matrix).AsVector2();
        collider.path = outline;
    }
}
