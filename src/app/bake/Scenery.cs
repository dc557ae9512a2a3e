using System.Numerics;
using Engine;
using Game;
using SkiaSharp;
using Utilities;

namespace App;

/// <summary>Rocks, trees and water of an arena: what stands on the floor plan and never moves.</summary>
internal sealed class Scenery
{
    /// <summary>How far the soft shade of a rock reaches, and of a tree in widths of its crown.</summary>
    private const float rockReach = 0.9f;
    private const float crownReach = 1.5f;
    private const float rockDarkness = 0.5f;
    private const float treeDarkness = 0.45f;

    /// <summary>Outlines in the world, each with how far its bottom lies below the floor.</summary>
    public readonly List<(Vector2[] outline, float depth)> pits = [];

    private readonly List<(Vector2[] outline, Color color)> _shapes = [];
    private readonly List<Vector2[]> _rocks = [];
    private readonly List<(Vector2 middle, float radius)> _trees = [];

    public Scenery(ArenaRecipe recipe)
    {
        var baked = new List<IBakedShape>();
        var trees = new List<Tree>();
        foreach (var root in recipe.placedObjects)
        {
            root.GetComponentsBelow(baked);
            root.GetComponentsBelow(trees);
        }
        foreach (var shape in baked)
            AddShape(shape, ((Component)shape).sceneObject);
        foreach (var tree in trees)
            if (tree.GetComponent<CircleCollider>() is { } crown)
                _trees.Add((tree.transform.position.AsVector2(), crown.radius * tree.transform.localScale.X));
    }

    /// <summary>Darkens the ambient light of the level floor below rocks and trees.</summary>
    public void AddShade(ArenaRaster raster, Color32[] light)
    {
        foreach (var (middle, radius) in _trees)
            AddShade(raster, light, [middle], radius * crownReach, treeDarkness);
        foreach (var outline in _rocks)
            AddShade(raster, light, outline, rockReach, rockDarkness);
    }

    /// <summary>Draws water, pits and rocks in the colours of the players' map.</summary>
    public void Draw(SKCanvas canvas, Rect area, float pixelsPerUnit)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Scale(pixelsPerUnit);
        foreach (var (outline, color) in _shapes)
        {
            using var builder = new SKPathBuilder();
            builder.AddPoly([.. outline.Select(corner => new SKPoint(corner.X - area.x, area.yMax - corner.Y))], close: true);
            using var path = builder.Detach();
            paint.Color = new((byte)(color.r * 255), (byte)(color.g * 255), (byte)(color.b * 255));
            canvas.DrawPath(path, paint);
        }
    }

    private void AddShape(IBakedShape shape, SceneObject placed)
    {
        if (
            placed.GetComponent<PolygonCollider>() is not { path.Length: > 0 } collider
            || placed.GetComponent<MeshRenderer>() is not { } renderer
        )
            return;
        Vector2[] outline = [.. collider.path.Select(corner => placed.transform.ToWorld(new Vector3(corner, 0)).AsVector2())];
        if (shape is Rock)
            _rocks.Add(outline);
        if (shape is Pit pit)
            pits.Add((outline, placed.transform.position.Z + pit.depth));
        int surface = shape is Pit ? 1 : 0; // a pit's first material is that of its wall
        int height =
            shape is Rock ? 1
            : shape is PitBasic ? -1
            : 0;
        if (renderer.materials.Length > surface)
            _shapes.Add(
                (outline, height == 0 ? renderer.materials[surface].color : ArenaMap.GetColor(renderer.materials[surface].color, height))
            );
    }

    private static void AddShade(ArenaRaster raster, Color32[] light, Vector2[] outline, float reach, float darkness)
    {
        Vector2 min = outline.Aggregate(Vector2.Min) - new Vector2(reach),
            max = outline.Aggregate(Vector2.Max) + new Vector2(reach);
        int left = Math.Max(0, (int)((min.X - raster.area.x) * raster.texelsPerUnit)),
            right = Math.Min(raster.width - 1, (int)((max.X - raster.area.x) * raster.texelsPerUnit)),
            top = Math.Max(0, (int)((raster.area.yMax - max.Y) * raster.texelsPerUnit)),
            bottom = Math.Min(raster.height - 1, (int)((raster.area.yMax - min.Y) * raster.texelsPerUnit));
        for (int row = top; row <= bottom; row++)
        for (int column = left; column <= right; column++)
        {
            int texel = row * raster.width + column;
            if (raster.heights[texel] != 0)
                continue;
            float near = 1 - GetDistance(outline, raster.GetPlace(column, row)) / reach;
            if (near > 0)
                light[texel] = light[texel] with { g = (byte)(light[texel].g * (1 - darkness * near * MathF.Sqrt(near))) };
        }
    }

    /// <summary>From the nearest edge; a single point counts as an outline.</summary>
    private static float GetDistance(Vector2[] outline, Vector2 place)
    {
        float nearest = float.MaxValue;
        for (int i = 0; i < outline.Length; i++)
            nearest = MathF.Min(
                nearest,
                Vector2.Distance(place, Line2D.GetClosestPoint(outline[i], outline[(i + 1) % outline.Length], place))
            );
        return nearest;
    }
}
