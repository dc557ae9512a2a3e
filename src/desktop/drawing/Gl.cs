using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The OpenGL functions that Raylib does not wrap, from the table that Raylib loads when its window opens.</summary>
internal static unsafe class Gl
{
    public const int texture2D = 0x0DE1;
    public const int renderer = 0x1F01;
    public const int polygonOffsetFill = 0x8037;
    public const int depthBuffer = 0x100;
    public const int colorBuffer = 0x4000;
    public const int greater = 0x0204;
    public const int lessOrEqual = 0x0203;
    public const int zero = 0;
    public const int one = 1;
    public const int sourceAlpha = 0x0302;
    public const int oneMinusSourceAlpha = 0x0303;
    public const int targetAlpha = 0x0304;
    public const int oneMinusTargetAlpha = 0x0305;

    private static readonly string[] _softwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic"];
    private static readonly nint _library = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);
    private static delegate* unmanaged<int, void> _enable;
    private static delegate* unmanaged<int, void> _disable;
    private static delegate* unmanaged<int, void> _depthFunc;
    private static delegate* unmanaged<int, void> _clear;
    private static delegate* unmanaged<void> _flush;
    private static delegate* unmanaged<void> _finish;
    private static delegate* unmanaged<float, float, void> _polygonOffset;
    private static delegate* unmanaged<int, int, int, void> _texParameteri;
    private static delegate* unmanaged<int, int, float*, void> _texParameterfv;
    private static delegate* unmanaged<int, uint*, void> _genTextures;
    private static delegate* unmanaged<int, uint, void> _bindTexture;
    private static delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> _texImage2D;
    private static delegate* unmanaged<int, int, int, nint, void> _drawElements;
    private static delegate* unmanaged<int, int, byte, float*, void> _uniformMatrix4fv;
    private static delegate* unmanaged<int, int, int, int, void> _blendFuncSeparate;
    private static delegate* unmanaged<int, uint, void> _bindBuffer;
    private static delegate* unmanaged<int, nint, void*, int, void> _bufferData;
    private static delegate* unmanaged<int, nint, nint, void*, void> _bufferSubData;
    private static delegate* unmanaged<int, byte*> _getString;
    private static delegate* unmanaged<int, uint*, void> _genRenderbuffers;
    private static delegate* unmanaged<int, uint*, void> _deleteRenderbuffers;
    private static delegate* unmanaged<int, uint, void> _bindRenderbuffer;
    private static delegate* unmanaged<int, int, int, int, int, void> _renderbufferStorage;
    private static delegate* unmanaged<int, int, int, uint, void> _framebufferRenderbuffer;
    private static delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void> _blitFramebuffer;

    public static void Enable(int ability) => _enable(ability);

    public static void Disable(int ability) => _disable(ability);

    public static void SetDepthTest(int comparison) => _depthFunc(comparison);

    public static void Clear(int buffers) => _clear(buffers);

    public static void SetPolygonOffset(float slope, float units) => _polygonOffset(slope, units);

    /// <summary>Blend factors of source and destination, for the colour and for alpha.</summary>
    public static void SetBlend(int source, int target, int sourceOfAlpha, int targetOfAlpha) =>
        _blendFuncSeparate(source, target, sourceOfAlpha, targetOfAlpha);

    public static void SetTexture(int parameter, int value) => _texParameteri(texture2D, parameter, value);

    /// <summary>What a picture holds beyond its edges, where it neither repeats nor stretches.</summary>
    public static void SetTextureBorder(System.Numerics.Vector4 value) => _texParameterfv(texture2D, 0x1004, &value.X);

    /// <summary>
    /// Uploads a picture of 32-bit pixels without mipmaps. Raylib's function says only after the upload that there are none, so some
    /// drivers reserve memory for them.
    /// </summary>
    public static uint LoadTexture(void* pixels, int width, int height)
    {
        const int minFilter = 0x2801,
            maxLevel = 0x813D,
            linear = 0x2601,
            rgba = 0x1908,
            rgba8 = 0x8058,
            unsignedByte = 0x1401;
        uint texture;
        _genTextures(1, &texture);
        _bindTexture(texture2D, texture);
        SetTexture(minFilter, linear);
        SetTexture(maxLevel, 0);
        _texImage2D(texture2D, 0, rgba8, width, height, 0, rgba, unsignedByte, pixels);
        _bindTexture(texture2D, 0);
        return texture;
    }

    public static string GetText(int name) => Marshal.PtrToStringUTF8((nint)_getString(name)) ?? "";

    /// <summary>The number of windows opened so far. Buffers and textures of an earlier window are invalid.</summary>
    public static int window { get; private set; }

    /// <summary>Software rendering: there is no graphics card.</summary>
    public static bool isDrawnByProcessor { get; private set; }

    /// <summary>Loads the functions again for each window, because their addresses may change.</summary>
    public static void StartWindow()
    {
        window++;
        _enable = (delegate* unmanaged<int, void>)Find("glEnable");
        _disable = (delegate* unmanaged<int, void>)Find("glDisable");
        _depthFunc = (delegate* unmanaged<int, void>)Find("glDepthFunc");
        _clear = (delegate* unmanaged<int, void>)Find("glClear");
        _flush = (delegate* unmanaged<void>)Find("glFlush");
        _finish = (delegate* unmanaged<void>)Find("glFinish");
        _polygonOffset = (delegate* unmanaged<float, float, void>)Find("glPolygonOffset");
        _texParameteri = (delegate* unmanaged<int, int, int, void>)Find("glTexParameteri");
        _texParameterfv = (delegate* unmanaged<int, int, float*, void>)Find("glTexParameterfv");
        _genTextures = (delegate* unmanaged<int, uint*, void>)Find("glGenTextures");
        _bindTexture = (delegate* unmanaged<int, uint, void>)Find("glBindTexture");
        _texImage2D = (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)Find("glTexImage2D");
        _drawElements = (delegate* unmanaged<int, int, int, nint, void>)Find("glDrawElements");
        _uniformMatrix4fv = (delegate* unmanaged<int, int, byte, float*, void>)Find("glUniformMatrix4fv");
        _blendFuncSeparate = (delegate* unmanaged<int, int, int, int, void>)Find("glBlendFuncSeparate");
        _bindBuffer = (delegate* unmanaged<int, uint, void>)Find("glBindBuffer");
        _bufferData = (delegate* unmanaged<int, nint, void*, int, void>)Find("glBufferData");
        _bufferSubData = (delegate* unmanaged<int, nint, nint, void*, void>)Find("glBufferSubData");
        _getString = (delegate* unmanaged<int, byte*>)Find("glGetString");
        _genRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenRenderbuffers");
        _deleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteRenderbuffers");
        _bindRenderbuffer = (delegate* unmanaged<int, uint, void>)Find("glBindRenderbuffer");
        _renderbufferStorage = (delegate* unmanaged<int, int, int, int, int, void>)Find("glRenderbufferStorageMultisample");
        _framebufferRenderbuffer = (delegate* unmanaged<int, int, int, uint, void>)Find("glFramebufferRenderbuffer");
        _blitFramebuffer = (delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void>)Find("glBlitFramebuffer");
        isDrawnByProcessor = _softwareRenderers.Any(GetText(renderer).Contains);
    }

    /// <summary>
    /// Software rendering fills no pixel before a flush, so its threads would be idle while this one processes vertices. A flush lets
    /// them begin. With a graphics card this does nothing.
    /// </summary>
    public static void FlushForSoftwareRendering()
    {
        if (isDrawnByProcessor)
            _flush();
    }

    /// <summary>Waits until all drawing is done (glFinish). For benchmarks only.</summary>
    public static void Finish() => _finish();

    /// <summary>Draws triangles of the bound vertex array, whose indices have 32 bits.</summary>
    public static void DrawTriangles(int firstIndex, int count) => _drawElements(4, count, 0x1405, firstIndex * sizeof(uint));

    /// <summary>Needs no transpose: row vectors in row-major order (System.Numerics) have the layout that OpenGL expects.</summary>
    public static void SetUniform(int location, in System.Numerics.Matrix4x4 matrix)
    {
        fixed (System.Numerics.Matrix4x4* first = &matrix)
            _uniformMatrix4fv(location, 1, 0, (float*)first);
    }

    /// <summary>Replaces a buffer's content. It is orphaned first, because the graphics card may still read the old data.</summary>
    public static void Replace(uint buffer, void* data, int capacity, int size)
    {
        const int arrayBuffer = 0x8892,
            streamDraw = 0x88E0;
        _bindBuffer(arrayBuffer, buffer);
        _bufferData(arrayBuffer, capacity, null, streamDraw);
        _bufferSubData(arrayBuffer, 0, size, data);
    }

    /// <summary>Creates a multisampled renderbuffer and attaches it to the bound framebuffer.</summary>
    public static uint AddSampledBuffer(int samples, int format, int width, int height, int attachment)
    {
        uint buffer;
        _genRenderbuffers(1, &buffer);
        _bindRenderbuffer(0x8D41, buffer);
        _renderbufferStorage(0x8D41, samples, format, width, height);
        _framebufferRenderbuffer(0x8D40, attachment, 0x8D41, buffer);
        return buffer;
    }

    public static void RemoveSampledBuffer(uint buffer) => _deleteRenderbuffers(1, &buffer);

    /// <summary>Resolves the multisampled framebuffer bound for reading into the one bound for drawing.</summary>
    public static void CopyColors(int width, int height) => _blitFramebuffer(0, 0, width, height, 0, 0, width, height, colorBuffer, 0x2600);

    private static nint Find(string name) => *(nint*)NativeLibrary.GetExport(_library, "glad_" + name);
}
