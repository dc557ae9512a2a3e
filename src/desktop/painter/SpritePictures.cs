/*
 * Paints sprites into the atlas on demand and remembers where each one lies in each size. Get
 * brings a large size to one of a few lengths and looks it up; on a miss, Paint fetches the
 * decoded source through Read and draws it. A changed sprite version makes both the source and the
 * image be redone, while a new atlas generation discards all remembered places.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;
using Svg.Skia;

namespace Desktop;

/// <summary>Drawings and picture files in the atlas, each in the sizes in which it is shown.</summary>
internal sealed class SpritePictures(Atlas atlas)
{
    private const int largestExact = 256, largest = 1296;

    /// <summary>What a sprite's file or drawing holds, read once.</summary>
    private sealed class Source
    {
        public int version;
        public SKPicture? drawing;
        public SKImage? picture;
        public float width, height;
    }

    private readonly record struct Size(Sprite sprite, int width, int height);
    private readonly record struct Painted(AtlasPlace place, int version);

    private readonly ConditionalWeakTable<Sprite, Source> _sources = [];
    private readonly Dictionary<Size, Painted> _painted = [];
    private int _generation;

    /// <summary>The sprite in so many pixels; a large one may come smaller or larger, since it suits several sizes.</summary>
    public AtlasPlace Get(Sprite sprite, int width, int height)
    {
        ForgetInvalid();
        int longest = Math.Max(width, height);
        if (longest > largestExact)
        {
            // One factor for both sides keeps the proportions, apart from rounding down: 400 by
            // 200 becomes 384 by 192. A very thin side stays at least 1.
            float factor = (float)ChooseLength(longest) / longest;
            (width, height) = (Math.Max(1, (int)(width * factor)), Math.Max(1, (int)(height * factor)));
        }
        // On a miss, known is default, so Paint adds a place. With an outdated version it still
        // holds the old place, which is painted over.
        return _painted.TryGetValue(new(sprite, width, height), out var known) && known.version == sprite.version ? known.place : Paint(sprite, width, height, known);
    }

    /// <summary>Half as long again, until it nearly suffices.</summary>
    private static int ChooseLength(int wanted)
    {
        // The lengths are 256, 384, 576, 864 and 1296. Falling short by about a tenth is accepted,
        // so 400 takes 384 but 430 takes 576. Anything larger stays at 1296.
        int length = largestExact;
        while (length < largest && length * 1.1f < wanted) length += length / 2;
        return length;
    }

    private AtlasPlace Paint(Sprite sprite, int width, int height, Painted old)
    {
        var source = Read(sprite);
        void PaintSource(SKCanvas canvas)
        {
            canvas.Scale(width / source.width, height / source.height);
            if (source.drawing is not null) canvas.DrawPicture(source.drawing);
            if (source.picture is not null) canvas.DrawImage(source.picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        var place = old.place;
        if (place == default) place = atlas.Add(width, height, PaintSource);
        else atlas.Paint(place, PaintSource);
        // If adding began a new generation, the old entries must go before the new one is stored,
        // or the next Get would discard it with them.
        ForgetInvalid();
        _painted[new(sprite, width, height)] = new(place, sprite.version);
        return place;
    }

    private void ForgetInvalid()
    {
        if (_generation == atlas.generation) return;
        _painted.Clear();
        _generation = atlas.generation;
    }

    private Source Read(Sprite sprite)
    {
        if (_sources.TryGetValue(sprite, out var known) && known.version == sprite.version) return known;
        var source = ReadFile(sprite);
        source.version = sprite.version;
        _sources.AddOrUpdate(sprite, source);
        return source;
    }

    private static Source ReadFile(Sprite sprite)
    {
        var path = sprite.file == "" ? "" : Resources.GetPath(sprite.file);
        if (path != "" && !path.EndsWith(".svg", StringComparison.OrdinalIgnoreCase))
        {
            var picture = SKImage.FromEncodedData(path);
            if (picture is null) Log.Error("Picture cannot be read: " + sprite.file);
            // An unreadable picture counts as 1 by 1, so that PaintSource has a divisor, and it
            // draws nothing. Read keeps this result, so the file is not tried again until the
            // sprite's version changes.
            return new() { picture = picture, width = picture?.Width ?? 1, height = picture?.Height ?? 1 };
        }
        var drawing = new SKSvg().FromSvg(path == "" ? sprite.GetSvg() : File.ReadAllText(path));
        if (drawing is null) Log.Error("Drawing cannot be read: " + (path == "" ? sprite.name : sprite.file));
        return new() { drawing = drawing, width = drawing?.CullRect.Width ?? 1, height = drawing?.CullRect.Height ?? 1 };
    }
}
