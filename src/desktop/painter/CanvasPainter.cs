/*
 * Turns images and text into textured convex polygons in window pixels, clips them and collects
 * them in a batch. Begin sets the scale and comes before any drawing; End sends the batch to the
 * screen. DrawImage and DrawText look up a picture, select its texture in the batch and pass
 * corners to Add, which applies the clips. The atlas shares the batch: when it fills up it flushes
 * the batch and replaces its texture, so a picture is looked up before its texture is selected.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Draws the interface. Glyphs and sprites are rasterised at the exact size in which they are shown, and cached in one atlas, so that
/// a canvas is nearly always a single draw call.
/// </summary>
public sealed class CanvasPainter : ICanvasPainter
{
    /// <summary>Cache of a text run's glyphs, valid until its version changes.</summary>
    private sealed class ShapedRun
    {
        public readonly List<Glyph> glyphs = [];
        public int version = -1;
    }

    private readonly PaintBatch _batch = new();
    private readonly Atlas _atlas;
    private readonly SpriteCache _sprites;
    private readonly GlyphCache _glyphs;
    /// <summary>
    /// Four half-planes for each pushed rectangle, in window pixels. Begin and End leave them
    /// alone, so pushes and pops must balance.
    /// </summary>
    private readonly List<HalfPlane> _clips = [];
    /// <summary>
    /// Stays 1 until Begin derives it from the window size; transforms and sprite sizes depend on
    /// it.
    /// </summary>
    private float _pixelsPerUnit = 1;

    public IMeshModifier? modifier { get; set; }

    /// <summary>Draw calls since the window opened.</summary>
    public int draws => _batch.draws;

    public CanvasPainter()
    {
        _atlas = new(_batch);
        _sprites = new(_atlas);
        _glyphs = new(_atlas);
        ReadAhead(Resources.LoadAll<Sprite>());
    }

    public void Begin(int width, int height)
    {
        _pixelsPerUnit = Canvas.GetPixelsPerUnit(new(width, height));
        _batch.Begin(width, height);
    }

    public void End() => _batch.Flush();

    public void ReadAhead(IReadOnlyList<Sprite> sprites) => _sprites.ReadAhead(sprites);

    /// <summary>Drops what was collected. Benchmarks call it in place of <see cref="End"/>.</summary>
    internal void Forget() => _batch.Clear();

    /// <summary>
    /// Looks the sprite up at its natural size in pixels. An area in the atlas becomes invalid when
    /// the atlas is cleared, so ask again rather than keep it.
    /// </summary>
    public (uint texture, Rect area) GetPicture(Sprite sprite)
    {
        var picture = _sprites.Get(sprite, sprite.size.X * _pixelsPerUnit, sprite.size.Y * _pixelsPerUnit);
        return (picture.texture, picture.area);
    }

    /// <summary>
    /// The mode decides the path: a partial radial fill goes to AddSector, a horizontal or vertical
    /// one first shrinks the rectangle and its texture area, and a sliced sprite with a border goes
    /// to AddSlices. The rest, including a full radial fill, goes to AddWhole.
    /// </summary>
    public void DrawImage(Sprite? sprite, in Matrix4x4 place, Rect rect, ImageMode mode, float fill, Color color, Material? material)
    {
        if (rect.width <= 0 || rect.height <= 0 || (fill <= 0 && mode is ImageMode.Horizontal or ImageMode.Vertical or ImageMode.Radial))
            return;
        var transform = new PixelTransform(place, _pixelsPerUnit, modifier: modifier);
        var grid = transform.ToGrid(rect);
        bool sliced = mode == ImageMode.Sliced && sprite is { border: var border } && border != default;
        var picture = Find(sprite, material, sliced ? sprite!.size * transform.scale : grid.size);
        // Use follows Find, because clearing the atlas during a lookup would discard the draw call
        // that Use had added.
        _batch.Use(picture.texture, material?.blend == Blend.Light ? PaintBlend.Additive : picture.blend);
        Color32 paint = material is null ? color : color * material.color;
        if (mode == ImageMode.Radial && fill < 1)
        {
            AddSector(GetCorners(transform, grid, picture.area, paint), fill);
            return;
        }
        if (mode is ImageMode.Horizontal or ImageMode.Vertical)
        {
            // Keeps the left or lower part. Texture rows run downwards, so a vertical fill of 0.25
            // on an area from 0 to 1 keeps 0.75 to 1.
            var area = picture.area;
            var share = mode == ImageMode.Horizontal ? new Vector2(fill, 1) : new(1, fill);
            grid = new(grid.x, grid.y, grid.width * share.X, grid.height * share.Y);
            picture = picture with { area = new(area.x, area.yMax - area.height * share.Y, area.width * share.X, area.height * share.Y) };
        }
        if (sliced)
            AddSlices(transform, grid, picture, sprite!.border / new Vector4(sprite.size, sprite.size.X, sprite.size.Y), paint);
        else
            AddWhole(transform, grid, picture, paint);
    }

    public void DrawText(TextRun run, in Matrix4x4 place, Vector2 step, float outline, Color color)
    {
        var transform = new PixelTransform(place, _pixelsPerUnit, finest: GlyphCache.largestSize / run.style.size, modifier);
        float size = run.style.size * transform.scale;
        var start = transform.ToGrid(run.start + step);
        // Upright text starts on a whole pixel row, as the glyph cache has sub-pixel offsets in x
        // but none in y.
        if (transform.isUpright)
            start.Y = MathF.Floor(start.Y + 0.5f);
        Color32 paint = color;
        foreach (ref readonly var glyph in CollectionsMarshal.AsSpan(Shape(run).glyphs))
        {
            // Glyphs are positioned to a quarter of a pixel, and cached for each of these offsets.
            float x = MathF.Round((start.X + glyph.x * size) * GlyphCache.steps) / GlyphCache.steps,
                whole = MathF.Floor(x);
            // An x of 10.37 was rounded to 10.25, which gives pixel 10 and step 1; -0.3 became
            // -0.25, which gives pixel -1 and step 3.
            var picture = _glyphs.Get(glyph, size, outline * transform.scale, (int)((x - whole) * GlyphCache.steps));
            if (picture.place.width == 0)
                continue;
            // Repeated for each glyph, because Get may have cleared the atlas, which empties the
            // batch and changes the texture. Otherwise a repeated Use adds no draw call.
            _batch.Use(_atlas.texture, PaintBlend.Premultiplied);
            var grid = new Rect(
                whole + picture.left,
                start.Y + glyph.y * size + picture.top - picture.place.height,
                picture.place.width,
                picture.place.height
            );
            Add(GetCorners(transform, grid, _atlas.GetArea(picture.place), paint));
        }
    }

    /// <summary>
    /// Turns the sides into half-planes that face the middle of the rectangle. A side without
    /// length becomes a half-plane that holds nothing, so it hides all that is drawn until PopClip.
    /// </summary>
    public void PushClip(in Matrix4x4 place, Rect rect)
    {
        var transform = new PixelTransform(place, _pixelsPerUnit);
        var corners = GetCorners(transform, transform.ToGrid(rect), default, default).corners;
        var middle = (corners[0].position + corners[2].position) / 2;
        for (int i = 0; i < 4; i++)
        {
            var side = HalfPlane.LeftOf(corners[i].position, corners[(i + 1) % 4].position);
            _clips.Add(side.Measure(middle) < 0 ? side.opposite : side); // a mirrored rectangle has the opposite winding
        }
    }

    public void PopClip() => _clips.RemoveRange(_clips.Count - 4, 4);

    /// <summary>
    /// The first source that applies wins: the material's texture, the white pixel for a missing
    /// sprite, the sprite's own texture, then the sprite cache.
    /// </summary>
    private PaintedSprite Find(Sprite? sprite, Material? material, Vector2 size)
    {
        if (material?.mainTexture is { } shown)
        {
            // Material offsets count from the bottom, texture coordinates from the top: offset 0
            // and scale 0.5 in y give 0.5 to 1, the lower half.
            var offset = material.textureOffset;
            var scale = material.textureScale;
            return new(
                GpuTexture.IdOf(shown),
                PaintBlend.Straight,
                new(offset.X, 1 - offset.Y - scale.Y, scale.X, scale.Y),
                size.X,
                size.Y
            );
        }
        if (sprite is null)
            return new(_atlas.texture, PaintBlend.Premultiplied, _atlas.white, 1, 1);
        if (sprite.texture is { } texture)
            return new(
                GpuTexture.IdOf(texture),
                PaintBlend.Straight,
                sprite.area is { width: > 0 } area ? area : new(0, 0, 1, 1),
                size.X,
                size.Y
            );
        return _sprites.Get(sprite, size.X, size.Y);
    }

    /// <summary>Rotated or scaled sprites are drawn with their transparent margin, which anti-aliases their edges.</summary>
    private float GetSoftEdge(in PixelTransform place, in PaintedSprite picture) =>
        place.isUpright || picture.texture != _atlas.texture ? 0 : Atlas.margin;

    private void AddWhole(in PixelTransform place, Rect grid, in PaintedSprite picture, Color32 color)
    {
        float edge = GetSoftEdge(place, picture);
        // The white area is a point, so it is grown to the whole white pixel and sliced at its
        // centre. The outer slices then fade in from the transparent margin, while the middle
        // stays white.
        if (edge > 0 && picture.area.width == 0)
            AddSlices(place, grid, picture with { area = Grow(picture.area, 0.5f / _atlas.size) }, new(0.5f), color);
        else
            Add(GetCorners(place, Grow(grid, edge), Grow(picture.area, edge / _atlas.size), color));
    }

    private static Rect Grow(Rect rect, float by) => new(rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by);

    /// <summary>Nine-slicing: corners keep their size, edges stretch in one direction and the middle in both.</summary>
    /// <param name="share">The left, lower, right and upper border, as shares of the sprite.</param>
    private void AddSlices(in PixelTransform place, Rect grid, in PaintedSprite picture, Vector4 share, Color32 color)
    {
        // Borders shrink evenly when the rectangle is too small, so that round corners stay round.
        var border = share * new Vector4(picture.width, picture.height, picture.width, picture.height);
        // Borders of 20 and 20 in a width of 30 give the factor 0.75 and become 15 each. Borders
        // of zero divide to infinity, which leaves the factor at 1.
        border *= MathF.Min(1, MathF.Min(grid.width / (border.X + border.Z), grid.height / (border.Y + border.W)));
        float edge = GetSoftEdge(place, picture),
            pixel = edge / _atlas.size;
        ReadOnlySpan<float> x = [grid.x - edge, grid.x + border.X, grid.xMax - border.Z, grid.xMax + edge],
            y = [grid.y - edge, grid.y + border.Y, grid.yMax - border.W, grid.yMax + edge];
        var area = picture.area;
        // The texture borders keep their full share even where the drawn ones shrank, so corners
        // are scaled, not cropped.
        ReadOnlySpan<float> u = [area.x - pixel, area.x + share.X * area.width, area.xMax - share.Z * area.width, area.xMax + pixel];
        ReadOnlySpan<float> v = [area.yMax + pixel, area.yMax - share.Y * area.height, area.y + share.W * area.height, area.y - pixel];
        // Row 0 is the lowest, so v runs from yMax upwards. A set bit in emptySlices skips a
        // slice; bit 4 is the middle.
        for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
            if ((picture.emptySlices >> (row * 3 + column) & 1) == 0 && x[column + 1] > x[column] && y[row + 1] > y[row])
                Add(
                    GetCorners(
                        place,
                        new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                        new(u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]),
                        color
                    )
                );
    }

    /// <summary>Radial fill, clockwise from the top.</summary>
    private void AddSector(ConvexPolygon whole, float fill)
    {
        // A view into whole, so the vectors below must be taken before whole is cut.
        var corners = whole.corners;
        Vector2 middle = (corners[0].position + corners[2].position) / 2,
            up = (corners[3].position - corners[0].position) / 2,
            right = (corners[1].position - corners[0].position) / 2;
        var (sine, cosine) = MathF.SinCos(fill * MathF.Tau);
        // The boundary at the current angle: a fill of 0.25 gives sine 1 and cosine 0, so it
        // points right, and the side to its left is the upper one.
        var passed = HalfPlane.LeftOf(middle, middle + Vector2.Normalize(right) * sine + Vector2.Normalize(up) * cosine);
        var firstHalf = HalfPlane.LeftOf(middle + up, middle);
        firstHalf = firstHalf.Measure(middle + right) > 0 ? firstHalf : firstHalf.opposite;
        // One half-plane can't bound more than half a turn. Beyond 0.5 the first half is drawn
        // whole and the cut is made in the other: at 0.75 that adds the lower left quarter.
        if (fill > 0.5f)
        {
            var half = whole;
            if (half.Cut(firstHalf))
                Add(half);
            firstHalf = firstHalf.opposite;
        }
        if (!whole.Cut(firstHalf))
            return;
        var edge = whole;
        if (whole.Cut(passed))
            Add(whole);
        // Anti-aliases the moving edge over one pixel.
        if (!edge.Cut(passed.opposite) || !edge.Cut(passed.Widen(1)))
            return;
        // Measure runs from 0 at the boundary to -1 at the strip's far side, so an alpha of 200
        // becomes 100 at -0.5 and 0 at -1.
        foreach (ref var corner in edge.cornersToChange)
            corner.color = corner.color with { a = (byte)(corner.color.a * Math.Clamp(1 + passed.Measure(corner.position), 0, 1)) };
        Add(edge);
    }

    /// <summary>The corners of a rectangle, counter-clockwise from the lower left.</summary>
    private static ConvexPolygon GetCorners(in PixelTransform place, Rect grid, Rect area, Color32 color) =>
        new([
            new(place.ToWindow(grid.min), new(area.x, area.yMax), color),
            new(place.ToWindow(new(grid.xMax, grid.y)), new(area.xMax, area.yMax), color),
            new(place.ToWindow(grid.max), new(area.xMax, area.y), color),
            new(place.ToWindow(new(grid.x, grid.yMax)), new(area.x, area.y), color),
        ]);

    /// <summary>
    /// Takes the polygon by value, so the cuts leave the caller's copy unchanged. What remains lies
    /// inside all clips at once. The batch must already have a texture from Use.
    /// </summary>
    private void Add(ConvexPolygon shape)
    {
        foreach (ref readonly var clip in CollectionsMarshal.AsSpan(_clips))
            if (!shape.Cut(clip))
                return;
        _batch.AddConvex(shape.corners);
    }

    private static ShapedRun Shape(TextRun run)
    {
        var shaped = run.painted as ShapedRun;
        if (shaped?.version == run.version)
            return shaped;
        run.painted = shaped ??= new();
        shaped.glyphs.Clear();
        TextShaper.Shape(run.letters, run.style, shaped.glyphs);
        // Set last, so that a run whose shaping failed is shaped again next time.
        shaped.version = run.version;
        return shaped;
    }
}
