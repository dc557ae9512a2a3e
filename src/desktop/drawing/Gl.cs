using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The few calls of OpenGL that Raylib does not wrap, taken from the table that Raylib fills when its window opens.</summary>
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

    /// <summary>What the new colour and what is there count for in the sum; then the same for alpha.</summary>
    public static void SetBlend(int source, int target, int sourceOfAlpha, int targetOfAlpha) =>
        _blendFuncSeparate(source, target, sourceOfAlpha, targetOfAlpha);

    public static void SetTexture(int parameter, int value) => _texParameteri(texture2D, parameter, value);

    public static string GetText(int name) => Marshal.PtrToStringUTF8((nint)_getString(name)) ?? "";

    /// <summary>Counts the windows that were opened: what was uploaded for one is unknown to the next.</summary>
    public static int window { get; private set; }

    /// <summary>There is no graphics card.</summary>
    public static bool isDrawnByProcessor { get; private set; }

    /// <summary>Each window loads OpenGL anew, perhaps to other addresses.</summary>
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
    /// A processor paints no pixel until a picture is complete, and all its other cores would wait while this one works out the
    /// vertices: they may begin with what they have. A graphics card knows best itself.
    /// </summary>
    public static void HandOver()
    {
        if (isDrawnByProcessor)
            _flush();
    }

    /// <summary>Waits until everything asked for is drawn: for measuring only.</summary>
    public static void Finish() => _finish();

    /// <summary>Triangles of the bound mesh; the indices have 32 bits.</summary>
    public static void DrawTriangles(int firstIndex, int count) => _drawElements(4, count, 0x1405, firstIndex * sizeof(uint));

    /// <summary>Numerics writes a vector to the left of its matrix, OpenGL to the right: the same bytes mean the same.</summary>
    public static void SetUniform(int location, in System.Numerics.Matrix4x4 matrix)
    {
        fixed (System.Numerics.Matrix4x4* first = &matrix)
            _uniformMatrix4fv(location, 1, 0, (float*)first);
    }

    /// <summary>New vertices for a buffer. The old ones may still be in use, so the buffer gets fresh memory.</summary>
    public static void Replace(uint buffer, void* data, int capacity, int size)
    {
        const int arrayBuffer = 0x8892,
            streamDraw = 0x88E0;
        _bindBuffer(arrayBuffer, buffer);
        _bufferData(arrayBuffer, capacity, null, streamDraw);
        _bufferSubData(arrayBuffer, 0, size, data);
    }

    /// <summary>A picture with several samples a pixel, bound to the framebuffer that is active.</summary>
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

    /// <summary>Copies colours from the framebuffer bound for reading to the one bound for drawing.</summary>
    public static void CopyColors(int width, int height) => _blitFramebuffer(0, 0, width, height, 0, 0, width, height, colorBuffer, 0x2600);

    private static nint Find(string name) => *(nint*)NativeLibrary.GetExport(_library, "glad_" + name);
}
