using System.Numerics;

namespace Desktop;

/// <summary>A rasterised sprite: its texture, blend mode, texture coordinates and size in pixels.</summary>
/// <param name="emptySlices">A bit for each of the nine slices, row by row from below: the transparent ones are not drawn.</param>
internal readonly record struct PaintedSprite(uint texture, PaintBlend blend, Rect area, float width, float height, int emptySlices = 0);

/// <summary>Cache of sprites, rasterised at the size in which they are shown: in the atlas or, if large, in their own textures.</summary>
internal sealed class SpriteCache(Atlas atlas)
{
    private const int largestInAtlas = 256;
    private const int largest = 1944;

    private readonly record struct Painted(AtlasPlace place, int version, int emptySlices);

    private readonly SpriteSources _sources = new();
    private readonly LargeSpriteCache _largePictures = new();
    private readonly Dictionary<SpriteSize, Painted> _painted = [];
    private int _generation;

    public void ReadAhead(IReadOnlyList<Sprite> sprites) => _sources.ReadAhead(sprites);

    public PaintedSprite Get(Sprite sprite, float width, float height)
    {
        var size = new SpriteSize(sprite, Math.Max(1, (int)(width + 0.5f)), Math.Max(1, (int)(height + 0.5f)));
        if (Math.Max(size.width, size.height) > largestInAtlas)
            return GetLarge(size);
        ForgetInvalid();
        if (!_painted.TryGetValue(size, out var known) || known.version != sprite.version)
            known = Paint(size, known.place);
        return new(
            atlas.texture,
            PaintBlend.Premultiplied,
            atlas.GetArea(known.place),
            known.place.width,
            known.place.height,
            known.emptySlices
        );
    }

    /// <summary>A large sprite is reused for similar sizes, so its size may differ from the one asked for.</summary>
    private PaintedSprite GetLarge(in SpriteSize size)
    {
        int wanted = Math.Max(size.width, size.height),
            length = largestInAtlas;
        while (length < largest && length * 1.1f < wanted)
            length += length / 2;
        float factor = (float)length / wanted;
        var shared = size with { width = Math.Max(1, (int)(size.width * factor)), height = Math.Max(1, (int)(size.height * factor)) };
        return new(_largePictures.Get(shared, _sources), PaintBlend.Premultiplied, new(0, 0, 1, 1), size.width, size.height);
    }

    private Painted Paint(in SpriteSize size, AtlasPlace place)
    {
        var painter = _sources.GetPainter(size);
        if (place == default)
            place = atlas.Add(size.width, size.height, painter);
        else
            atlas.Paint(place, painter);
        ForgetInvalid();
        return _painted[size] = new(place, size.sprite.version, FindEmptySlices(size));
    }

    private static int FindEmptySlices(in SpriteSize size)
    {
        if (size.sprite.border == default)
            return 0;
        var border =
            size.sprite.border
            / new Vector4(size.sprite.size, size.sprite.size.X, size.sprite.size.Y)
            * new Vector4(size.width, size.height, size.width, size.height);
        // Bilinear filtering reads one pixel beyond a slice, so those must be transparent, too.
        ReadOnlySpan<float> x = [0, border.X, size.width - border.Z, size.width],
            y = [size.height, size.height - border.Y, border.W, 0];
        int empty = 0;
        for (int slice = 0; slice < 9; slice++)
        {
            var column = slice % 3;
            var row = slice / 3;
            if (
                SkiaRasterizer.IsClear(
                    (int)x[column],
                    (int)y[row + 1],
                    (int)MathF.Ceiling(x[column + 1]) + 2 * Atlas.margin,
                    (int)MathF.Ceiling(y[row]) + 2 * Atlas.margin
                )
            )
                empty |= 1 << slice;
        }
        return empty;
    }

    private void ForgetInvalid()
    {
        if (_generation == atlas.generation)
            return;
        _painted.Clear();
        _generation = atlas.generation;
    }
}
