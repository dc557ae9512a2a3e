/*
 * Decodes what sprites show, from SVG text or picture files, and hands it out as painters that
 * stretch it to a wanted size. GetPainter and the background task of ReadAhead both go through
 * Read, which decodes only if the table has no source of the sprite's current version. They may
 * run on different threads, which the table allows, while a lock admits one SVG parse at a time.
 */
using System.Runtime.CompilerServices;
using System.Xml;
using SkiaSharp;
using Svg.Skia;

namespace Desktop;

/// <summary>A sprite and its size in pixels: the key of the caches.</summary>
internal readonly record struct SpriteSize(Sprite sprite, int width, int height);

/// <summary>The decoded files and drawings of sprites, each read once.</summary>
internal sealed class SpriteSources
{
    private sealed class Source
    {
        public int version;
        public SKPicture? drawing;
        public SKImage? picture;
        /// <summary>
        /// A source that could not be read keeps this size of 1 by 1, so the painter's scale stays
        /// finite and nothing is drawn.
        /// </summary>
        public float width = 1;
        public float height = 1;
    }

    /// <summary>The SVG library is not known to be thread-safe.</summary>
    private static readonly Lock _reading = new();

    private readonly ConditionalWeakTable<Sprite, Source> _sources = [];

    /// <summary>Reads sprites in the background before screens need them.</summary>
    public void ReadAhead(IReadOnlyList<Sprite> sprites) =>
        Task.Run(() =>
        {
            // The list is walked after ReadAhead has returned, so the caller must not change it
            // meanwhile.
            foreach (var sprite in sprites)
                if (sprite.texture is null)
                    Read(sprite);
        });

    public Action<SKCanvas> GetPainter(SpriteSize size)
    {
        // Read here and not in the painter, so decoding is finished before a canvas is involved.
        var source = Read(size.sprite);
        return canvas =>
        {
            // The sides scale separately: a source of 200 by 100 in a size of 50 by 50 gets 0.25
            // and 0.5.
            canvas.Scale(size.width / source.width, size.height / source.height);
            if (source.drawing is not null)
                canvas.DrawPicture(source.drawing);
            if (source.picture is not null)
                canvas.DrawImage(source.picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
        };
    }

    private Source Read(Sprite sprite)
    {
        if (_sources.TryGetValue(sprite, out var known) && known.version == sprite.version)
            return known;
        // Noted before reading: if the sprite changes meanwhile, the source carries the older
        // version, and the next Read decodes again.
        int version = sprite.version;
        var path = sprite.file == "" ? "" : Resources.GetPath(sprite.file);
        var source =
            path == "" || path.EndsWith(".svg", StringComparison.OrdinalIgnoreCase) ? ReadDrawing(sprite, path) : ReadPicture(sprite, path);
        source.version = version;
        _sources.AddOrUpdate(sprite, source);
        return source;
    }

    private static Source ReadDrawing(Sprite sprite, string path)
    {
        SKPicture? drawing = null;
        string problem = "";
        try
        {
            var text = path == "" ? sprite.GetSvg() : File.ReadAllText(path);
            // Only parsing is locked, so threads do not wait for each other's file access.
            lock (_reading)
                drawing = new SKSvg().FromSvg(text);
        }
        catch (Exception exception) when (exception is XmlException or IOException or UnauthorizedAccessException)
        {
            problem = ": " + exception.Message;
        }
        // A null drawing and one without an area both fail here, since the painter divides by
        // these sides. Read stores the empty source as well, so the error is logged once and not
        // with every painter.
        if (drawing is { CullRect: { Width: > 0, Height: > 0 } area })
            return new()
            {
                drawing = drawing,
                width = area.Width,
                height = area.Height,
            };
        Log.Error("Drawing Cannot Be Read: " + (path == "" ? sprite.name : sprite.file) + problem);
        return new();
    }

    private static Source ReadPicture(Sprite sprite, string path)
    {
        var picture = SKImage.FromEncodedData(path);
        // A default area means the whole picture. After the cut, width and height are those of the
        // part, so the painter stretches only that.
        if (picture is not null && sprite.area != default)
            picture = picture.Subset(GetPixels(sprite.area, picture.Width, picture.Height));
        picture = picture?.ToRasterImage(ensurePixelData: true); // or Skia would decode it only when it is drawn
        if (picture is not null)
            return new()
            {
                picture = picture,
                width = picture.Width,
                height = picture.Height,
            };
        Log.Error("Picture Cannot Be Read: " + sprite.file);
        return new();
    }

    /// <summary>
    /// The area is in fractions of the picture: x from 0.5 to 0.75 of 200 pixels gives 100 to 150.
    /// Edges are rounded, not sizes, so areas that share an edge still meet.
    /// </summary>
    private static SKRectI GetPixels(Rect area, int width, int height) =>
        SKRectI.Round(new(area.x * width, area.y * height, area.xMax * width, area.yMax * height));
}
