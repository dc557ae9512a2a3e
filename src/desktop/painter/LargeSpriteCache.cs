using Raylib_cs;
using SkiaSharp;

namespace Desktop;

/// <summary>Cache of sprites too large for the atlas. Each has its own texture, deleted when it was not shown for a while.</summary>
internal sealed class LargeSpriteCache
{
    private const int framesUntilForgotten = 600;

    private sealed class Large
    {
        public uint texture;
        public int version;
        public int lastFrame;
    }

    private readonly Dictionary<SpriteSize, Large> _painted = [];

    public uint Get(in SpriteSize size, SpriteSources sources)
    {
        if (!_painted.TryGetValue(size, out var known) || known.version != size.sprite.version)
            known = Paint(size, sources.GetPainter(size));
        known.lastFrame = Time.frame;
        return known.texture;
    }

    private unsafe Large Paint(in SpriteSize size, Action<SKCanvas> paint)
    {
        ForgetUnused(size);
        fixed (byte* data = SkiaRasterizer.Paint(size.width, size.height, 0, paint))
        {
            uint texture = Rlgl.LoadTexture(data, size.width, size.height, PixelFormat.UncompressedR8G8B8A8, 1);
            GpuTexture.SetSampling(GpuTexture.Describe(texture, size.width, size.height));
            return _painted[size] = new() { texture = texture, version = size.sprite.version };
        }
    }

    private void ForgetUnused(in SpriteSize replaced)
    {
        foreach (var (size, large) in _painted)
            if (size == replaced || large.lastFrame < Time.frame - (IsReshaped(size, replaced) ? 1 : framesUntilForgotten))
            {
                Rlgl.UnloadTexture(large.texture);
                _painted.Remove(size);
            }
    }

    /// <summary>While the window is resized, a sprite changes its size in every frame: only the latest texture is kept.</summary>
    private static bool IsReshaped(in SpriteSize before, in SpriteSize now) =>
        before.sprite == now.sprite && Math.Abs(Math.Max(before.width, before.height) - Math.Max(now.width, now.height)) <= 1;
}
