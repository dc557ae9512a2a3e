using System.Collections.Concurrent;
using Raylib_cs;

namespace Desktop;

/// <summary>Pixels on the graphics card, by their OpenGL id.</summary>
internal readonly record struct GpuPicture(uint id, int width, int height);

/// <summary>A texture on the graphics card, uploaded when it is first drawn and again when it has changed.</summary>
internal sealed unsafe class GpuTexture
{
    private static readonly ConcurrentQueue<GpuTexture> _freed = new();

    private static GpuTexture? _empty;

    public readonly uint id;
    private readonly int _version;
    private readonly int _width;
    private readonly int _height;
    private readonly int _window = Gl.window;

    private GpuTexture(uint id, int width, int height, int version)
    {
        this.id = id;
        _width = width;
        _height = height;
        _version = version;
    }

    ~GpuTexture() => _freed.Enqueue(this);

    /// <summary>The OpenGL id of a texture, uploaded now when needed; 0 when its file cannot be read.</summary>
    public static uint IdOf(Engine.Texture texture)
    {
        var known = texture.view is GpuTexture uploaded && uploaded._window == Gl.window ? uploaded : null;
        if (texture is Portrait portrait && PortraitStudio.Wants(portrait, known?._height ?? 0))
            PortraitStudio.Ask(portrait);
        if (known?._version == texture.version)
            return known.id;
        if (texture is Portrait)
            return GetEmptyId();
        var made = texture.pixels is null ? Read(texture) : Upload(texture, known);
        texture.view = made;
        return made.id;
    }

    public static void FreeUnused()
    {
        while (_freed.TryDequeue(out var gone))
            if (gone.id != 0 && gone._window == Gl.window)
                Rlgl.UnloadTexture(gone.id);
    }

    /// <summary>Uploads pixels that were rendered, in place of a file, as this texture.</summary>
    public static void Put(Engine.Texture texture, Color32* pixels, int width, int height) =>
        texture.view = Finish(texture, Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, 1), width, height);

    /// <summary>A transparent placeholder for a portrait that is not yet rendered.</summary>
    private static uint GetEmptyId()
    {
        var nothing = new Color32(0, 0, 0, 0);
        if (_empty?._window != Gl.window)
            _empty = new(Rlgl.LoadTexture(&nothing, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1), 1, 1, 0);
        return _empty!.id;
    }

    private static GpuTexture Upload(Engine.Texture texture, GpuTexture? old)
    {
        fixed (Color32* data = texture.pixels)
        {
            if (old is not null && old._width == texture.width && old._height == texture.height)
            {
                Rlgl.UpdateTexture(old.id, 0, 0, texture.width, texture.height, PixelFormat.UncompressedR8G8B8A8, data);
                GC.SuppressFinalize(old);
                return new(old.id, texture.width, texture.height, texture.version);
            }
            return Finish(
                texture,
                Rlgl.LoadTexture(data, texture.width, texture.height, PixelFormat.UncompressedR8G8B8A8, 1),
                texture.width,
                texture.height
            );
        }
    }

    private static GpuTexture Read(Engine.Texture texture)
    {
        var file = Resources.GetPath(texture.file);
        var (id, width, height) = EarlyPicture.Take(file) ?? Upload(ReadFile(file));
        if (id == 0)
            Log.Error("Picture cannot be read: " + texture.file);
        return Finish(texture, id, width, height);
    }

    /// <summary>Empty if the file cannot be read.</summary>
    public static Raylib_cs.Image ReadFile(string path)
    {
        try
        {
            if (Path.GetExtension(path) == StoredPicture.extension)
                return StoredPicture.Read(path);
            var image = Raylib.LoadImageFromMemory(Path.GetExtension(path), File.ReadAllBytes(path));
            Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
            return image;
        }
        // The last one comes from a stored picture whose compressed data is damaged.
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidOperationException)
        {
            return default;
        }
    }

    /// <summary>Uploads an image and frees it. The id is 0 if the image is empty, because its file could not be read.</summary>
    public static GpuPicture Upload(Raylib_cs.Image image)
    {
        var uploaded = new GpuPicture(
            image.Width == 0 ? 0 : Gl.LoadTexture(image.Data, image.Width, image.Height),
            image.Width,
            image.Height
        );
        Raylib.UnloadImage(image);
        return uploaded;
    }

    private static GpuTexture Finish(Engine.Texture texture, uint id, int width, int height)
    {
        SetSampling(Describe(id, width, height), texture.smooth, texture.repeat);
        return new(id, width, height, texture.version);
    }

    /// <summary>How Raylib's functions take a texture.</summary>
    public static Texture2D Describe(uint id, int width, int height) =>
        new()
        {
            Id = id,
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };

    /// <summary>How they take pixels that are not on the graphics card.</summary>
    public static Raylib_cs.Image DescribeImage(void* pixels, int width, int height) =>
        new()
        {
            Data = pixels,
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };

    public static void SetSampling(Texture2D texture, bool smooth = true, bool repeat = false)
    {
        Raylib.SetTextureFilter(texture, smooth ? TextureFilter.Bilinear : TextureFilter.Point);
        Raylib.SetTextureWrap(texture, repeat ? TextureWrap.Repeat : TextureWrap.Clamp);
    }
}
