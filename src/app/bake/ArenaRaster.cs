using System.Numerics;
using Engine;
using Game;

namespace App;

/// <summary>A height map of an arena seen from above, row by row from the top, with the sector and the distance to the next step for each texel.</summary>
internal sealed class ArenaRaster
{
    /// <summary>The maximum distance that is stored.</summary>
    public const float farthest = 2.5f;

    /// <summary>Two floors of one height meet in a shallow groove. It counts as a step that is never nearer than this.</summary>
    private const float grooveDistance = 0.19f;
    private const int bandHeight = 32;

    public readonly int width;
    public readonly int height;
    public readonly int texelsPerUnit;
    public readonly Rect area;

    /// <summary>In units, upwards.</summary>
    public readonly float[] heights;

    /// <summary>The number of the sector; -1 where there is none.</summary>
    public readonly short[] sectors;

    /// <summary>In units.</summary>
    public readonly float[] distances;

    /// <param name="pits">Outlines in the world of what is sunk into the floors.</param>
    public ArenaRaster(LevelGeometry plan, List<(Vector2[] outline, float depth)> pits, Rect area, int texelsPerUnit)
    {
        this.area = area;
        this.texelsPerUnit = texelsPerUnit;
        width = (int)(area.width * texelsPerUnit);
        height = (int)(area.height * texelsPerUnit);
        heights = new float[width * height];
        sectors = new short[width * height];
        distances = new float[width * height];
        Array.Fill(sectors, (short)-1);
        Array.Fill(distances, farthest);
        Parallel.ForEach(plan.sectors, FillSector);
        var borders = plan.edges.Select(GetBorder).Where(static border => border.leastDistance < farthest).ToList();
        foreach (var (outline, depth) in pits)
            AddPit(outline, depth, borders);
        Parallel.For(
            0,
            (height + bandHeight - 1) / bandHeight,
            band => MeasureDistances(borders, band * bandHeight, Math.Min(height, (band + 1) * bandHeight))
        );
    }

    private readonly record struct Border(Vector2 start, Vector2 end, float leastDistance);

    public Vector2 GetPlace(int column, int row) => new(area.x + (column + 0.5f) / texelsPerUnit, area.yMax - (row + 0.5f) / texelsPerUnit);

    /// <summary>In texels, as columns and rows with fractions.</summary>
    private Vector2 ToTexels(IntVector2 point) => ToTexels(point * IntVector2.worldScale);

    private Vector2 ToTexels(Vector2 place) => new Vector2(place.X - area.x, area.yMax - place.Y) * texelsPerUnit;

    private void FillSector(LevelSector sector)
    {
        var edges = new List<(Vector2 start, Vector2 end)>();
        foreach (var loop in sector.holes.Prepend(sector.shape!))
            for (int i = 0; i < loop.edges; i++)
                edges.Add((ToTexels(loop[i]!.vertex0!.point), ToTexels(loop[i]!.vertex1!.point)));
        foreach (var (from, count) in FindRows(edges))
        {
            heights.AsSpan(from, count).Fill(sector.floorHeight * IntVector2.worldScale);
            sectors.AsSpan(from, count).Fill((short)sector.index);
        }
    }

    private void AddPit(Vector2[] outline, float depth, List<Border> borders)
    {
        var edges = new List<(Vector2 start, Vector2 end)>();
        for (int i = 0; i < outline.Length; i++)
            edges.Add((ToTexels(outline[i]), ToTexels(outline[(i + 1) % outline.Length])));
        foreach (var (from, count) in FindRows(edges))
            heights.AsSpan(from, count).Fill(-depth);
        foreach (var (start, end) in edges)
            borders.Add(new(start, end, leastDistance: 0));
    }

    /// <summary>The texels within a polygon, in pieces of rows.</summary>
    private IEnumerable<(int from, int count)> FindRows(List<(Vector2 start, Vector2 end)> edges)
    {
        int first = Math.Max(0, (int)edges.Min(static edge => edge.start.Y)),
            last = Math.Min(height - 1, (int)edges.Max(static edge => edge.start.Y));
        var crossings = new List<float>();
        for (int row = first; row <= last; row++)
        {
            crossings.Clear();
            float middle = row + 0.5f;
            foreach (var (start, end) in edges)
                if (start.Y > middle != end.Y > middle)
                    crossings.Add(start.X + (end.X - start.X) * (middle - start.Y) / (end.Y - start.Y));
            crossings.Sort();
            for (int i = 1; i < crossings.Count; i += 2)
            {
                int from = Math.Clamp((int)MathF.Ceiling(crossings[i - 1] - 0.5f), 0, width),
                    to = Math.Clamp((int)MathF.Ceiling(crossings[i] - 0.5f), from, width);
                yield return (row * width + from, to - from);
            }
        }
    }

    private Border GetBorder(LevelEdge edge)
    {
        LevelSector mine = edge.sector!,
            other = edge.reverse?.sector!;
        bool isStep = other is null || mine.floorHeight != other.floorHeight;
        bool isGroove = !isStep && mine.sceneSector!.GetFloorMaterial() != other!.sceneSector!.GetFloorMaterial();
        return new(
            ToTexels(edge.vertex0!.point),
            ToTexels(edge.vertex1!.point),
            isStep ? 0
                : isGroove ? grooveDistance
                : farthest
        );
    }

    private void MeasureDistances(List<Border> borders, int firstRow, int endRow)
    {
        float reach = farthest * texelsPerUnit;
        foreach (var (start, end, leastDistance) in borders)
        {
            Vector2 min = Vector2.Min(start, end) - new Vector2(reach),
                max = Vector2.Max(start, end) + new Vector2(reach),
                way = end - start;
            int top = Math.Max(firstRow, (int)min.Y),
                bottom = Math.Min(endRow, (int)max.Y + 1),
                left = Math.Max(0, (int)min.X),
                right = Math.Min(width, (int)max.X + 1);
            for (int row = top; row < bottom; row++)
            for (int column = left; column < right; column++)
            {
                var from = new Vector2(column + 0.5f, row + 0.5f) - start;
                float along = Math.Clamp(Vector2.Dot(from, way) / way.LengthSquared(), 0, 1);
                ref float known = ref distances[row * width + column];
                known = MathF.Min(known, leastDistance + (from - way * along).Length() / texelsPerUnit);
            }
        }
    }
}
