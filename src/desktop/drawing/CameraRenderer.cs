/*
 * Renders a camera or a portrait by the same path: DrawShadowMap collects and draws the casters,
 * the caller's action binds the target, and the private Draw collects, describes and draws the
 * scene. Culling is left to _collector and the draw calls to _drawer, while this class owns the
 * lights, shadow maps and frame values. _shadowMap links the steps: DrawShadowMap chooses it, and
 * Describe then reads its matrix and texture, so that order must stay. StartFrame comes once
 * before the views of a frame, as it resets the counters and passes on the painter.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Renders what one camera sees: first the shadow map, then the scene.</summary>
internal sealed class CameraRenderer(ShaderLibrary shaders)
{
    private const int battleShadowMapSize = 1024;
    private const int closeUpShadowMapSize = 2048;

    /// <summary>Converts depth from 0..1 to OpenGL's -1..1.</summary>
    private static readonly Matrix4x4 _toOpenGLDepth = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    /// <summary>In shaders positive z is up, in the game negative z.</summary>
    private static readonly Vector3 _flipHeight = new(1, 1, -1);

    private readonly DrawListBuilder _collector = new();
    private readonly ItemDrawer _drawer = new(shaders);
    private readonly DrawList _seen = new();
    private readonly DrawList _casters = new();
    private readonly SceneLight _plainLight = new();
    /// <summary>
    /// One instance serves all portraits; Draw overwrites its direction and shadow width each time,
    /// so nothing may rely on them afterwards.
    /// </summary>
    private readonly SceneLight _portraitLight = new()
    {
        closeUp = true,
        hazeDepth = float.MaxValue,
        sky = new(0.44f, 0.49f, 0.66f),
    };
    private readonly uint _plainBakedLight = LoadPlainBakedLight();
    private readonly uint _grain = GrainTexture.Load();
    private ShadowMap? _battleShadowMap;
    private ShadowMap? _closeUpShadowMap;
    /// <summary>
    /// The map of the current view. It is null only until the first DrawShadowMap, which both
    /// public Draw methods call before anything reads it.
    /// </summary>
    private ShadowMap _shadowMap = null!;
    private FrameValues _frame;

    /// <summary>Draw calls since the frame began.</summary>
    public int draws => _drawer.draws;

    /// <summary>Triangles since the frame began.</summary>
    public int triangles => _drawer.triangles;
    public ref readonly FrameValues frame => ref _frame;

    public void StartFrame(ICanvasPainter? painter)
    {
        _drawer.draws = 0;
        _drawer.triangles = 0;
        _collector.StartFrame(painter);
    }

    /// <summary>Renders a camera into the framebuffer that the action binds.</summary>
    public void Draw(Camera camera, int width, int height, Action bindTarget)
    {
        var view = new View(camera);
        var light = SceneLight.Of(camera) ?? _plainLight;
        // Must precede bindTarget, because the shadow pass draws into a target of its own and
        // would otherwise take the place of the caller's.
        DrawShadowMap(Renderer.active, view, light, view.middleOfFloor);
        bindTarget();
        Clear(camera);
        Draw(Renderer.active, view, light, width, height);
    }

    /// <summary>Renders a portrait. Its renderers need not be in a scene, and the action also clears the framebuffer.</summary>
    public void Draw(List<Renderer> things, Portrait portrait, int width, int height, Action bindTarget)
    {
        var view = new View(portrait);
        _portraitLight.towardsSun = portrait.towardsSun;
        // The shadow map spans four times the reach: a reach of 2 gives a width of 8.
        _portraitLight.shadowWidth = portrait.reach * 4;
        // A portrait aims the map at its own middle, as its things need not stand where the view
        // meets the floor.
        DrawShadowMap(things, view, _portraitLight, portrait.middle);
        bindTarget();
        Draw(things, view, _portraitLight, width, height);
    }

    private void Draw(List<Renderer> things, in View view, SceneLight light, int width, int height)
    {
        Rlgl.Viewport(0, 0, width, height);
        // Fills both _seen and the collector's quads, which the draw call below takes together.
        _collector.Collect(things, view, outlines: !light.closeUp, _seen);
        Describe(view, light, width, height);
        _drawer.Draw(_seen, view.worldToClip * _toOpenGLDepth, _frame, _collector.quads, light.closeUp);
    }

    private void DrawShadowMap(List<Renderer> things, in View view, SceneLight light, Vector3 middle)
    {
        _shadowMap = light.closeUp ? _closeUpShadowMap ??= new(closeUpShadowMapSize) : _battleShadowMap ??= new(battleShadowMapSize);
        _shadowMap.Aim(middle * _flipHeight, Vector3.Normalize(light.towardsSun) * _flipHeight, light.shadowWidth);
        // Casters keep the game's negative heights, so the flip comes first and the map's own
        // matrix second.
        var worldToShadowMap = ItemDrawer.flipHeight * _shadowMap.worldToClip;
        _collector.CollectCasters(things, view, worldToShadowMap, light.closeUp, _casters);
        _shadowMap.Begin();
        // Casters are meshes only, hence no quads. _frame still holds the previous view's values
        // here, since Describe runs later.
        _drawer.Draw(_casters, worldToShadowMap, _frame, null, light.closeUp);
        _shadowMap.End();
    }

    private static void Clear(Camera camera)
    {
        // The target keeps its colours and depth, so this camera draws over what is already there.
        if (camera.clear == CameraClear.Nothing)
            return;
        var color = (Color32)camera.background;
        Rlgl.ClearColor(color.r, color.g, color.b, color.a);
        Gl.Clear(camera.clear == CameraClear.Color ? Gl.colorBuffer | Gl.depthBuffer : Gl.depthBuffer);
    }

    private void Describe(in View view, SceneLight light, int width, int height)
    {
        var baked = light.baked;
        _frame.number++;
        _frame.sunMatrix = _shadowMap.worldToTexture;
        // An area with x -10, yMax 15, width 20 and height 30 gives (-10, 15, 0.05, -0.033).
        // Without baked light it is all zero, beside a texture of one pixel.
        _frame.mapArea = baked is null ? default : new(baked.area.x, baked.area.yMax, 1 / baked.area.width, -1 / baked.area.height);
        _frame.sunWay = Vector3.Normalize(light.towardsSun) * _flipHeight;
        _frame.sunColor = ToVector(light.sun);
        _frame.skyColor = ToVector(light.sky);
        _frame.bounceColor = ToVector(light.floor);
        _frame.eye = view.eye * _flipHeight;
        _frame.haze = new(ToVector(light.haze), light.hazeDepth);
        _frame.perPixel = new(1f / width, 1f / height);
        _frame.time = (float)(Time.time % 3600);
        // In a close-up the value shrinks as the map covers more: a width of 9 gives 0.0004 +
        // 0.0004 = 0.0008 both ways. In battle it is fixed at about (0.0011, 0.0005).
        _frame.soft = light.closeUp ? new(0.0004f + 0.0036f / light.shadowWidth) : new Vector2(1.1f, 0.5f) / battleShadowMapSize;
        Bind(ShaderProgram.bakedLightUnit, baked?.picture is { } picture ? GpuTexture.IdOf(picture) : _plainBakedLight);
        Bind(ShaderProgram.shadowMapUnit, _shadowMap.texture);
        Bind(ShaderProgram.grainUnit, _grain);
        Rlgl.ActiveTextureSlot(ShaderProgram.mainTextureUnit);
    }

    private static void Bind(int unit, uint texture)
    {
        Rlgl.ActiveTextureSlot(unit);
        Rlgl.EnableTexture(texture);
    }

    private static Vector3 ToVector(Color color) => new(color.r, color.g, color.b);

    /// <summary>A light map of one pixel for scenes without a baked one: full sun, no occlusion, nothing printed.</summary>
    private static unsafe uint LoadPlainBakedLight()
    {
        var open = new Color32(204, 255, 255, 0);
        // The pointer to the local is enough, as OpenGL copies the pixel during the call.
        return Rlgl.LoadTexture(&open, 1, 1, Raylib_cs.PixelFormat.UncompressedR8G8B8A8, 1);
    }
}
