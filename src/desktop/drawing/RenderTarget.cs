/*
 * Holds a colour texture with depth that cameras draw into, and then shows it on the screen or
 * reads it back. The order is Prepare, Bind or BindEmpty, the drawing itself, then Show or
 * ReadPixels. With sampling, drawing goes to a second, multisampled framebuffer, and JoinSamples
 * copies its colours into the texture before they are used. A width of zero means that nothing is
 * allocated.
 */
using Raylib_cs;

namespace Desktop;

/// <summary>Kinds of anti-aliasing.</summary>
public enum AntiAliasing
{
    /// <summary>Samples with a graphics card, Filter with software rendering.</summary>
    Automatic,
    None,

    /// <summary>A post-processing filter, similar to FXAA.</summary>
    Filter,

    /// <summary>Multisampling (MSAA).</summary>
    Samples,
}

/// <summary>
/// The off-screen framebuffer of the cameras. It is anti-aliased on its way to the screen, where the interface is drawn afterwards.
/// </summary>
internal sealed class RenderTarget(ShaderLibrary shaders) : IDisposable
{
    private const int samples = 4;
    private const int rgba8 = 0x8058;
    private const int depth24 = 0x81A6;
    private const int colorAttachment = 0x8CE0;
    private const int depthAttachment = 0x8D00;
    private const uint forReading = 0x8CA8;
    private const uint forDrawing = 0x8CA9;

    /// <summary>
    /// OpenGL's core profile needs a bound vertex array to draw, even though Show uses no vertex
    /// data.
    /// </summary>
    private readonly uint _emptyArray = Rlgl.LoadVertexArray();
    private int _width;
    private int _height;
    private bool _sampled;
    private uint _framebuffer;
    private uint _texture;
    private uint _depth;
    private uint _sampledFramebuffer;
    private uint _sampledColor;
    private uint _sampledDepth;

    /// <summary>
    /// Costs next to nothing while size and sampling stay the same; any change rebuilds everything
    /// and loses the picture. The width must not be zero, which Free takes as nothing to release.
    /// </summary>
    public void Prepare(int width, int height, bool sampled)
    {
        if ((width, height, sampled) == (_width, _height, _sampled))
            return;
        // Must come before the fields change, because Free reads the old _sampled to know what
        // exists.
        Free();
        _width = width;
        _height = height;
        _sampled = sampled;
        _framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(_framebuffer);
        unsafe
        {
            _texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        }
        GpuTexture.SetSampling(GpuTexture.Describe(_texture, width, height));
        Rlgl.FramebufferAttach(_framebuffer, _texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        // Only the framebuffer that is drawn into needs depth; with sampling, the plain one just
        // receives finished colours.
        if (sampled)
            AddSampledFramebuffer();
        else
        {
            _depth = Rlgl.LoadTextureDepth(width, height, true);
            Rlgl.FramebufferAttach(_framebuffer, _depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
        }
        // Whichever framebuffer was enabled last is still bound here, so later drawing would miss
        // the screen.
        Rlgl.DisableFramebuffer();
    }

    public void Bind() => Rlgl.EnableFramebuffer(_sampled ? _sampledFramebuffer : _framebuffer);

    public void BindEmpty()
    {
        Bind();
        // Zero alpha leaves untouched pixels transparent, for blending over the screen and for
        // portraits without a background.
        Rlgl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.colorBuffer | Gl.depthBuffer);
    }

    /// <summary>The pixels, in rows from below, with premultiplied alpha.</summary>
    public unsafe Color32* ReadPixels()
    {
        // Without this a sampled target would return the texture's earlier content. The caller
        // owns the returned memory and releases it with Raylib.MemFree, as PortraitStudio does.
        JoinSamples();
        Rlgl.DisableFramebuffer();
        return (Color32*)Rlgl.ReadTexturePixels(_texture, _width, _height, PixelFormat.UncompressedR8G8B8A8);
    }

    /// <summary>Draws the framebuffer to the screen; with <paramref name="over"/> blended over what is there.</summary>
    public void Show(bool filtered, bool over, in FrameValues frame)
    {
        JoinSamples();
        // Joining leaves the target's own framebuffer bound for drawing, so the screen is selected
        // only afterwards.
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, _width, _height);
        shaders.Get(filtered ? "smooth" : "copy", closeUp: false).Bind(frame);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_texture);
        Rlgl.EnableVertexArray(_emptyArray);
        // Colours are already multiplied by alpha, so they are added in full: 0.5 at alpha 0.5
        // over 0.2 gives 0.5 + 0.2 * 0.5 = 0.6.
        if (over)
            Gl.SetBlend(Gl.one, Gl.oneMinusSourceAlpha, Gl.one, Gl.oneMinusSourceAlpha);
        else
            Rlgl.DisableColorBlend();
        // No vertex buffer is involved, so the vertex shader has to place the three corners by
        // their index.
        Rlgl.DrawVertexArray(0, 3);
        // Restores ordinary alpha blending for what is drawn next, since either branch above has
        // changed it.
        Gl.SetBlend(Gl.sourceAlpha, Gl.oneMinusSourceAlpha, Gl.sourceAlpha, Gl.oneMinusSourceAlpha);
        Rlgl.EnableColorBlend();
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
    }

    public void Dispose() => Free();

    private void JoinSamples()
    {
        // Without sampling, the drawing went straight into the texture.
        if (!_sampled)
            return;
        Rlgl.BindFramebuffer(forReading, _sampledFramebuffer);
        Rlgl.BindFramebuffer(forDrawing, _framebuffer);
        Gl.CopyColors(_width, _height);
    }

    private void AddSampledFramebuffer()
    {
        _sampledFramebuffer = Rlgl.LoadFramebuffer();
        // The buffers below are given only an attachment point, so they go to the framebuffer
        // bound here.
        Rlgl.EnableFramebuffer(_sampledFramebuffer);
        _sampledColor = Gl.AddSampledBuffer(samples, rgba8, _width, _height, colorAttachment);
        _sampledDepth = Gl.AddSampledBuffer(samples, depth24, _width, _height, depthAttachment);
    }

    private void Free()
    {
        if (_width == 0)
            return;
        if (_sampled)
        {
            Gl.RemoveSampledBuffer(_sampledColor);
            Gl.RemoveSampledBuffer(_sampledDepth);
            Rlgl.UnloadFramebuffer(_sampledFramebuffer);
        }
        Rlgl.UnloadTexture(_texture);
        Rlgl.UnloadFramebuffer(_framebuffer); // this deletes its depth buffer, too
        // Enough to make the next Prepare allocate again, and a second Free do nothing.
        _width = 0;
    }
}
