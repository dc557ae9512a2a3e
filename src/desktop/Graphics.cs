namespace Desktop;

/// <summary>Renders a frame: all cameras and canvases, in the order of their depth.</summary>
public sealed class Graphics : IGraphics, IDisposable
{
    private readonly ShaderLibrary _shaders = new();
    private readonly CameraRenderer _cameraRenderer;
    private readonly RenderTarget _target;
    private readonly PortraitStudio _studio;
    private readonly List<Camera> _cameras = []; // without those that a later one draws over
    private readonly Action _bindTarget;
    private bool _overlaid;

    /// <summary>The player's anti-aliasing, stored as the setting "smoothing".</summary>
    public AntiAliasing smoothing = Enum.TryParse(StoredSettings.GetString("smoothing"), ignoreCase: true, out AntiAliasing chosen)
        ? chosen
        : AntiAliasing.Automatic;

    /// <summary>Draws the canvases; null draws no interface.</summary>
    public ICanvasPainter? painter;

    /// <summary>Draw calls of the last frame.</summary>
    public int draws => _cameraRenderer.draws;

    /// <summary>Triangles of the last frame.</summary>
    public int triangles => _cameraRenderer.triangles;

    /// <summary>Whether portraits that were already shown are still to be rendered, which the next frames do.</summary>
    public static bool hasUnfinishedPortraits => PortraitStudio.isBusy;

    public Graphics()
    {
        _cameraRenderer = new(_shaders);
        _target = new(_shaders);
        _studio = new(_cameraRenderer, _shaders);
        _bindTarget = _target.Bind;
    }

    public void DrawFrame()
    {
        GpuMesh.FreeUnused();
        GpuTexture.FreeUnused();
        var width = Raylib.GetRenderWidth();
        var height = Raylib.GetRenderHeight();
        if (width == 0 || height == 0 || Raylib.IsWindowMinimized())
            return; // minimised: the game runs on without drawing
        _studio.DrawNext();
        Rlgl.Viewport(0, 0, width, height); // a page of the menu may have no camera that would undo the portrait's
        _target.Prepare(width, height, ChooseAntiAliasing() == AntiAliasing.Samples);
        _cameraRenderer.StartFrame(painter);
        SortCameras();
        if (!IsCovered())
            ClearScreen();
        DrawInSequence(width, height);
        Rlgl.Viewport(0, 0, width, height);
        EditorLinePainter.Draw();
    }

    public void PrepareShaders()
    {
        foreach (var material in Resources.LoadAll<Material>())
            _shaders.Get(material.shader, closeUp: false);
    }

    public void ReadAhead(Sprite sprite)
    {
        if (sprite.texture is Portrait portrait)
            GpuTexture.IdOf(portrait); // queues a missing one
        else
            painter?.ReadAhead([sprite]);
    }

    public void Dispose()
    {
        _target.Dispose();
        _studio.Dispose();
    }

    private AntiAliasing ChooseAntiAliasing() =>
        smoothing != AntiAliasing.Automatic ? smoothing
        : Gl.isDrawnByProcessor ? AntiAliasing.Filter
        : AntiAliasing.Samples;

    /// <summary>
    /// Sorts by depth; at equal depth, cameras that clear the colour come first. Whatever comes before the last one that does stays
    /// invisible.
    /// </summary>
    private void SortCameras()
    {
        _cameras.Clear();
        _cameras.AddRange(Camera.active);
        for (int i = 1; i < _cameras.Count; i++)
        {
            var camera = _cameras[i];
            int to = i;
            for (; to > 0 && IsBefore(camera, _cameras[to - 1]); to--)
                _cameras[to] = _cameras[to - 1];
            _cameras[to] = camera;
        }
        int last = _cameras.FindLastIndex(static camera => camera.clear == CameraClear.Color);
        if (last > 0)
            _cameras.RemoveRange(0, last);
    }

    private static bool IsBefore(Camera camera, Camera other) =>
        camera.depth != other.depth ? camera.depth < other.depth : camera.clear == CameraClear.Color && other.clear != CameraClear.Color;

    private void DrawInSequence(int width, int height)
    {
        var canvases = Canvas.inDrawingOrder;
        int next = 0;
        if (_cameras is [{ clear: CameraClear.Color } ground, ..])
            while (next < canvases.Length && canvases[next].depth < ground.depth)
                next++;
        bool pending = false;
        _overlaid = false;
        foreach (var camera in _cameras)
        {
            if (camera.clear != CameraClear.Color && !HasSomethingOn(camera.mask))
                continue;
            while (next < canvases.Length && canvases[next].depth < camera.depth)
            {
                ShowCameras(ref pending);
                DrawCanvas(canvases[next++], width, height);
            }
            if (!pending && camera.clear != CameraClear.Color)
                _target.BindEmpty();
            pending = true;
            Camera.RaiseBeforeRender(camera);
            _cameraRenderer.Draw(camera, width, height, _bindTarget);
        }
        ShowCameras(ref pending);
        while (next < canvases.Length)
            DrawCanvas(canvases[next++], width, height);
    }

    /// <summary>Whether any renderer is on these layers: an overlay camera often has nothing to draw.</summary>
    private static bool HasSomethingOn(int layers)
    {
        foreach (var renderer in Renderer.active)
            if ((layers >> renderer.sceneObject.layer & 1) != 0)
                return true;
        return false;
    }

    /// <summary>Whether a camera clears the whole screen anyway, which saves clearing it here.</summary>
    private bool IsCovered() => _cameras is [{ clear: CameraClear.Color }, ..];

    private static void ClearScreen()
    {
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
    }

    private void ShowCameras(ref bool pending)
    {
        if (!pending)
            return;
        _target.Show(ChooseAntiAliasing() == AntiAliasing.Filter, _overlaid, _cameraRenderer.frame);
        Gl.FlushForSoftwareRendering();
        pending = false;
        _overlaid = true;
    }

    private void DrawCanvas(Canvas canvas, int width, int height)
    {
        _overlaid = true;
        if (painter is null)
            return;
        painter.Begin(width, height);
        canvas.Draw(painter);
        painter.End();
    }
}

/// <summary>Draws canvases in window pixels, into the window's framebuffer and without depth testing.</summary>
public interface ICanvasPainter : IPainter
{
    void Begin(int width, int height);
    void End();

    /// <summary>Reads sprites in the background before screens need them.</summary>
    void ReadAhead(IReadOnlyList<Sprite> sprites);

    /// <summary>Texture and area of a sprite that has no texture asset, for drawing it in the world. Its alpha is premultiplied.</summary>
    (uint texture, Rect area) GetPicture(Sprite sprite);
}
