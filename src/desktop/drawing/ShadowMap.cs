using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>The depth of all moving shadow casters, seen from the sun. The arena's own shadows are in the light map.</summary>
internal sealed class ShadowMap
{
    private const float reach = 40;
    private const float depth = 80;

    private readonly int _size;
    private readonly uint _framebuffer;
    public readonly uint texture;

    /// <summary>From the world, with positive z up, to the shadow map's clip space.</summary>
    public Matrix4x4 worldToClip { get; private set; }

    public ShadowMap(int size)
    {
        _size = size;
        _framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(_framebuffer);
        texture = Rlgl.LoadTextureDepth(size, size, false);
        Rlgl.FramebufferAttach(_framebuffer, texture, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.DisableFramebuffer();
        CompareWhenRead();
    }

    /// <summary>The same matrix, but to texture coordinates from 0 to 1.</summary>
    public Matrix4x4 worldToTexture => worldToClip * Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);

    /// <summary>Centres the map on a point. It moves by whole texels, so that the edges of shadows do not shimmer.</summary>
    public void Aim(Vector3 middle, Vector3 towardsSun, float width)
    {
        var turn = Matrix4x4.CreateLookAt(towardsSun, Vector3.Zero, Vector3.UnitY);
        var seen = Vector3.Transform(middle, turn);
        float pixel = width / _size;
        var view =
            turn * Matrix4x4.CreateTranslation(-MathF.Round(seen.X / pixel) * pixel, -MathF.Round(seen.Y / pixel) * pixel, -seen.Z - reach);
        worldToClip = view * new Matrix4x4(2 / width, 0, 0, 0, 0, 2 / width, 0, 0, 0, 0, -2 / depth, 0, 0, 0, -1, 1);
    }

    public void Begin()
    {
        Rlgl.EnableFramebuffer(_framebuffer);
        Rlgl.Viewport(0, 0, _size, _size);
        Gl.Clear(Gl.depthBuffer);
        Gl.Enable(Gl.polygonOffsetFill);
        Gl.SetPolygonOffset(2, 4);
    }

    public void End()
    {
        Gl.Disable(Gl.polygonOffsetFill);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>Shaders read a filtered comparison (sampler2DShadow) instead of a depth.</summary>
    private void CompareWhenRead()
    {
        Rlgl.EnableTexture(texture);
        Gl.SetTexture(0x884C, 0x884E); // compare mode: compare with the reference
        Gl.SetTexture(0x884D, 0x0203); // comparison: less or equal
        Gl.SetTexture(0x2800, 0x2601); // magnification filter: linear
        Gl.SetTexture(0x2801, 0x2601); // minification filter: linear
        Gl.SetTexture(0x2802, 0x812D); // wrap in u: clamp to border
        Gl.SetTexture(0x2803, 0x812D); // wrap in v: clamp to border
        Gl.SetTextureBorder(Vector4.One); // the greatest depth: nothing casts a shadow beyond the map
        Rlgl.DisableTexture();
    }
}
