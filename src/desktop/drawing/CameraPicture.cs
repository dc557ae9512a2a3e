/*
 * Renders a camera's view in two passes through one draw loop: DrawSun fills a depth picture as
 * seen from the sun, then the visible meshes go into the caller's framebuffer. Collect and DrawSun
 * turn the active renderers into sorted lists; DrawAll walks a list, and Use skips the shader and
 * paints that the item before has already set. Describe sits between the passes, because it hands
 * the finished sun picture and the light to the shaders through _frame and texture units.
 * StartFrame belongs before a frame's first Draw, since the counters add up over cameras and
 * passes.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Draws what one camera sees: collects, sorts, throws shadows, lights.</summary>
internal sealed class CameraPicture(ShaderLibrary shaders)
{
    private const int battleSunSize = 1024, closeUpSunSize = 4096;
    private const int allParts = -1;

    /// <summary>Our heights are negative z; light is worked out with heights that count upwards.</summary>
    private static readonly Matrix4x4 _heightsUp = Matrix4x4.CreateScale(1, 1, -1);

    /// <summary>OpenGL counts depth from -1 to 1.</summary>
    private static readonly Matrix4x4 _stretchDepth = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    private readonly DrawList _items = new(), _casters = new();
    private readonly SceneLight _plainLight = new();
    private readonly uint _plainBakedLight = LoadPlainBakedLight(), _grain = GrainTexture.Load();
    private readonly Material _casterMaterial = new() { shader = "depth", doubleSided = true };
    private readonly DrawState _state = new();
    private SunPicture? _battleSun, _closeUpSun;
    private FrameValues _frame;
    private ShaderProgram? _bound;
    private Material? _material;

    /// <summary>Since the frame began.</summary>
    public int draws { get; private set; }
    public int triangles { get; private set; }
    /// <summary>
    /// A reference to the live values, which the next Draw overwrites; copy them to keep them.
    /// </summary>
    public ref readonly FrameValues frame => ref _frame;

    public void StartFrame() => (draws, triangles) = (0, 0);

    /// <summary>Into the framebuffer that the action binds; the sun's picture is drawn into its own before.</summary>
    public void Draw(Camera camera, int width, int height, Action bindTarget)
    {
        var light = SceneLight.Of(camera) ?? _plainLight;
        var toPicture = camera.worldToCamera * camera.projection;
        Collect(camera, toPicture, outlines: !light.closeUp);
        // Each sun picture is created when a light first needs its size and is then kept, so a
        // switch between battle and close-up allocates nothing new.
        var sun = light.closeUp ? _closeUpSun ??= new(closeUpSunSize) : _battleSun ??= new(battleSunSize);
        DrawSun(camera, light, sun);
        bindTarget();
        // The viewport belongs to the OpenGL context, not to a framebuffer, so it is set again
        // after the sun's pass.
        Rlgl.Viewport(0, 0, width, height);
        Clear(camera);
        Describe(camera, light, sun, width, height);
        // The stretch turns z into 2z - w: the near plane moves from 0 to -w, the far plane stays
        // at w. Culling in Collect uses the matrix without it.
        DrawAll(_items, toPicture * _stretchDepth, light.closeUp);
        _state.Leave();
    }

    private void Collect(Camera camera, in Matrix4x4 toPicture, bool outlines)
    {
        _items.Clear();
        var frustum = new Frustum(toPicture);
        var eye = camera.transform.position;
        foreach (var renderer in Renderer.active)
        {
            // Bit n of the mask stands for layer n: with mask 8 only layer 3 passes.
            if ((camera.mask >> renderer.sceneObject.layer & 1) == 0) continue;
            if (renderer is not MeshRenderer { mesh: not null } solid) continue;
            var bounds = solid.bounds;
            if (frustum.Touches(bounds)) Add(solid, Vector3.Distance(eye, bounds.center), outlines);
        }
        _items.Sort();
    }

    private void Add(MeshRenderer renderer, float distance, bool outlines)
    {
        var mesh = renderer.mesh!;
        // A part needs both triangles and a material: three parts with two materials give two
        // items.
        int parts = Math.Min(mesh.triangles.Length, renderer.materials.Length);
        for (int part = 0; part < parts; part++)
        {
            var material = renderer.materials[part];
            if (material is null) continue;
            // The reference points into the list's array, which a later Add may replace when it
            // grows, so the item is filled at once.
            Fill(ref _items.Add(material, renderer.sortingOrder, distance, outline: false), renderer, mesh, part);
        }
        if (outlines && parts > 0 && renderer.materials[0] is { outline: > 0 } outlined)
            Fill(ref _items.Add(outlined, renderer.sortingOrder, distance, outline: true), renderer, mesh.standIn ?? mesh, allParts);
    }

    private static void Fill(ref DrawItem item, MeshRenderer renderer, Mesh mesh, int part)
    {
        item.mesh = mesh;
        item.part = part;
        item.world = renderer.transform.worldMatrix;
        item.ofRenderer = renderer.properties;
        var byMaterial = renderer.propertiesByMaterial;
        // With allParts, which is -1, no single material applies, so only the renderer's own
        // properties remain.
        item.ofMaterial = byMaterial is not null && part >= 0 && part < byMaterial.Length ? byMaterial[part] : null;
        // Find gives a negative index if the block lacks the matrix. Multiplied from the right,
        // the matrix acts after the world transform.
        if (item.ofRenderer is not null && item.ofRenderer.Find(ShaderProperty.transformMatrix) is >= 0 and var at)
            item.world *= item.ofRenderer.entries[at].matrix;
    }

    private void DrawSun(Camera camera, SceneLight light, SunPicture sun)
    {
        sun.Aim(MiddleOfFloor(camera), Vector3.Normalize(light.towardsSun) * new Vector3(1, 1, -1), light.shadowWidth);
        var toSun = _heightsUp * sun.worldToPicture;
        _casters.Clear();
        // Culling goes by the sun's view and not the camera's, so that a caster outside the
        // picture can still throw its shadow into it.
        var frustum = new Frustum(toSun, depthFromMinusOne: true);
        foreach (var renderer in Renderer.active)
            if (renderer is MeshRenderer { castsShadow: true, mesh: { } mesh } solid && solid.materials.Length > 0
                && (camera.mask >> renderer.sceneObject.layer & 1) != 0 && frustum.Touches(solid.bounds))
                Fill(ref _casters.Add(_casterMaterial, 0, 0, outline: false), solid, light.closeUp ? mesh : mesh.standIn ?? mesh, allParts);
        _casters.Sort();
        sun.Begin();
        // This pass comes before Describe, so _frame still holds the values of the previous Draw
        // here.
        DrawAll(_casters, toSun, closeUp: false);
        sun.End();
    }

    /// <summary>Where the middle of the picture meets the floor.</summary>
    private static Vector3 MiddleOfFloor(Camera camera)
    {
        var ray = camera.Ray(new(0.5f));
        // Solves origin.Z + way * direction.Z = 0: from z = -10 with a direction of 0.8 the way is
        // 12.5. A nearly level ray would divide by almost zero and gets 0; the clamp below also
        // turns a floor behind the camera into 0 and ends far ways at 60.
        float way = MathF.Abs(ray.direction.Z) < 0.01f ? 0 : -ray.origin.Z / ray.direction.Z;
        return (ray.origin + ray.direction * Math.Clamp(way, 0, 60)) * new Vector3(1, 1, -1);
    }

    private static void Clear(Camera camera)
    {
        if (camera.clear == CameraClear.Nothing) return;
        var color = (Color32)camera.background;
        Rlgl.ClearColor(color.r, color.g, color.b, color.a);
        Gl.Clear(camera.clear == CameraClear.Color ? Gl.colorBuffer | Gl.depthBuffer : Gl.depthBuffer);
    }

    private void Describe(Camera camera, SceneLight light, SunPicture sun, int width, int height)
    {
        var baked = light.baked;
        _frame.number++;
        _frame.sunMatrix = sun.worldToShares;
        // Holds an origin and a scale: (x - area.x) / width runs from 0 to 1, and the negative
        // height makes y run from 0 at yMax to 1 at the lower edge.
        _frame.mapArea = baked is null ? default : new(baked.area.x, baked.area.yMax, 1 / baked.area.width, -1 / baked.area.height);
        _frame.sunWay = Vector3.Normalize(light.towardsSun) * new Vector3(1, 1, -1);
        (_frame.sunColor, _frame.skyColor, _frame.bounceColor) = (ToVector(light.sun), ToVector(light.sky), ToVector(light.floor));
        _frame.eye = camera.transform.position * new Vector3(1, 1, -1);
        _frame.haze = new(ToVector(light.haze), light.hazeDepth);
        _frame.perPixel = new(1f / width, 1f / height);
        // The remainder is taken before the cast, as a float below 3600 still resolves about
        // 0.00024. The value jumps back to 0 at each multiple of 3600.
        _frame.time = (float)(Time.time % 3600);
        _frame.soft = new Vector2(1.1f, 0.5f) / battleSunSize;
        Bind(ShaderProgram.bakedLightUnit, baked?.picture is { } picture ? GpuTexture.IdOf(picture) : _plainBakedLight);
        Bind(ShaderProgram.sunPictureUnit, sun.texture);
        Bind(ShaderProgram.grainUnit, _grain);
        // Later texture calls act on the active slot; without this they would replace the grain.
        Rlgl.ActiveTextureSlot(0);
    }

    private static void Bind(int unit, uint texture)
    {
        Rlgl.ActiveTextureSlot(unit);
        Rlgl.EnableTexture(texture);
    }

    /// <summary>
    /// Forgets the last shader first, because a shader receives _frame only when it is bound, and
    /// the values change between passes.
    /// </summary>
    private void DrawAll(DrawList list, in Matrix4x4 toPicture, bool closeUp)
    {
        (_bound, _material) = (null, null);
        _state.Reset();
        for (int i = 0; i < list.count; i++)
        {
            ref var item = ref list[i];
            var mesh = closeUp ? item.mesh.closeUp ?? item.mesh : item.mesh;
            Use(item, shaders.Get(item.outline ? "outline" : item.material.shader, closeUp));
            // Both matrices start from the game's heights: the first is flipped for lighting,
            // while toPicture already contains any flip it needs.
            _bound!.Place(item.world * _heightsUp, item.world * toPicture);
            var uploaded = GpuMesh.Of(mesh);
            uploaded.Bind();
            // A negative part draws the whole mesh, part by part, yet counts as one draw.
            if (item.part >= 0) triangles += uploaded.Draw(item.part);
            else for (int part = 0; part < uploaded.partCount; part++) triangles += uploaded.Draw(part);
            draws++;
        }
    }

    private void Use(in DrawItem item, ShaderProgram shader)
    {
        if (!ReferenceEquals(shader, _bound))
        {
            // Clearing _material makes the new shader receive its paints even if the material
            // stays the same.
            shader.Bind(_frame);
            (_bound, _material) = (shader, null);
        }
        if (!ReferenceEquals(item.material, _material) && shader.hasPaints) shader.SetPaints(item.material.paints);
        _state.Use(item.material, item.outline, item.outline && ShowsThroughWalls(item));
        // Set for each item, since two renderers with one material may have different property
        // blocks.
        shader.SetProperties(item.material, item.ofMaterial, item.ofRenderer);
        _material = item.material;
    }

    /// <summary>In the numbering of depth comparisons 8 always passes.</summary>
    private static bool ShowsThroughWalls(in DrawItem item) => item.material.GetFloat(ShaderProperty.outlineDepthTest) == 8;

    private static Vector3 ToVector(Color color) => new(color.r, color.g, color.b);

    /// <summary>Full sun, open sky, no step near, nothing printed: for scenes without baked light.</summary>
    private static unsafe uint LoadPlainBakedLight()
    {
        var open = new Color32(204, 255, 255, 0);
        return Rlgl.LoadTexture(&open, 1, 1, Raylib_cs.PixelFormat.UncompressedR8G8B8A8, 1);
    }
}
