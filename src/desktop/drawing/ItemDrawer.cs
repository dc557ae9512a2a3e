/*
 * Turns a list of draw items into draw calls, in list order. For each item, Draw picks the shader
 * by step, applies the material's state, uploads paints, properties and matrices, then draws a
 * mesh or quads. The last shader and material are remembered to skip repeated work, so uniforms
 * may be set only after Use has bound their program. The public counters only grow here, and the
 * triangle count also decides when to flush.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Draws a sorted list, and binds only what changes from one item to the next.</summary>
internal sealed class ItemDrawer(ShaderLibrary shaders)
{
    /// <summary>Mirrors z: the game's up is negative z, and shaders light with positive z up.</summary>
    public static readonly Matrix4x4 flipHeight = Matrix4x4.CreateScale(1, 1, -1);

    // Software rendering: flush before the tanks, because the floors below fill most pixels. Each flush costs, so there are few.
    private const int tankQueue = 2500;
    private const int trianglesPerFlush = 25000;

    private readonly DrawState _state = new();
    /// <summary>
    /// Scratch space that PaintsOf may return a span of, so its result must be uploaded before the
    /// next call overwrites it.
    /// </summary>
    private readonly Color[] _mixedPaints = new Color[8];
    private ShaderProgram? _shader;
    /// <summary>
    /// The material whose plain paints the bound shader holds, or null if they must be uploaded
    /// again.
    /// </summary>
    private Material? _material;
    private int _trianglesAtFlush;

    /// <summary>Draw calls since the frame began.</summary>
    public int draws;

    /// <summary>Triangles since the frame began.</summary>
    public int triangles;

    public void Draw(DrawList list, in Matrix4x4 worldToClip, in FrameValues frame, QuadBuffer? quads, bool closeUp)
    {
        // Other code, such as RenderTarget.Show, binds shaders between calls, so nothing
        // remembered from the last list can be relied on.
        _shader = null;
        _material = null;
        _trianglesAtFlush = triangles;
        _state.Reset();
        for (int i = 0; i < list.count; i++)
        {
            ref var item = ref list[i];
            // The second condition holds where the queue crosses the limit, as from 2450 to 2500,
            // which happens at most once in a list sorted by queue. The first item has no
            // predecessor to compare with.
            if (
                triangles - _trianglesAtFlush > trianglesPerFlush
                || (i > 0 && list[i - 1].material.queue < tankQueue && item.material.queue >= tankQueue)
            )
                Flush();
            Use(shaders.Get(ShaderOf(item), closeUp), frame);
            _state.Use(item.material, item.step);
            SetValues(item);
            // Vectors are rows, so the left matrix applies first: a mesh is placed in the world,
            // then mirrored for lighting. For quads, item.world affects only the clip position.
            _shader!.Place(
                item.quads is null ? item.world * flipHeight : flipHeight,
                item.quads is null ? item.world * worldToClip : worldToClip
            );
            triangles += item.quads is null ? DrawMesh(item, closeUp) : quads!.Draw(item.quads);
            draws++;
        }
        _state.Leave();
    }

    private void Flush()
    {
        _trianglesAtFlush = triangles;
        Gl.FlushForSoftwareRendering();
    }

    private static string ShaderOf(in DrawItem item) =>
        item.step switch
        {
            DrawStep.Body => item.material.shader,
            DrawStep.HiddenSilhouette => "silhouette",
            _ => "outline",
        };

    private void Use(ShaderProgram shader, in FrameValues frame)
    {
        if (ReferenceEquals(shader, _shader))
            return;
        shader.Bind(frame);
        _shader = shader;
        // Paints are stored in each program, so this one may still hold those of another material.
        _material = null;
    }

    private void SetValues(in DrawItem item)
    {
        // The same material needs no new upload, unless a blend or the renderer's own block can
        // change the paints from item to item.
        if (
            _shader!.hasPaints
            && (!ReferenceEquals(item.material, _material) || item.endMaterial is not null || item.ofRenderer is not null)
        )
            _shader.SetPaints(PaintsOf(item));
        _shader.SetProperties(item);
        if (item.quads is null && _shader.readsTexture)
            BindTexture(item);
        // After a blend or override the shader holds paints that differ from the material's.
        // Forgetting the material makes a following plain item with the same one upload again.
        _material = item.endMaterial is null && item.ofRenderer is null ? item.material : null;
    }

    /// <summary>The material's paints, unless the renderer overrides them with a texture of eight pixels, as for team colours.</summary>
    private ReadOnlySpan<Color> PaintsOf(in DrawItem item)
    {
        var paints = item.material.paints;
        if (item.endMaterial is { } end)
        {
            // Both materials need equally many paints, at most the eight that the scratch array
            // holds.
            for (int i = 0; i < paints.Length; i++)
                _mixedPaints[i] = Color.Lerp(paints[i], end.paints[i], item.share);
            return _mixedPaints.AsSpan(0, paints.Length);
        }
        if (item.ofRenderer?.GetTexture(ShaderProperty.mainTexture)?.pixels is not { Length: 8 } pixels)
            return paints;
        for (int i = 0; i < pixels.Length; i++)
            _mixedPaints[i] = pixels[i];
        return _mixedPaints;
    }

    private static void BindTexture(in DrawItem item)
    {
        var texture =
            item.ofMaterial?.GetTexture(ShaderProperty.mainTexture)
            ?? item.ofRenderer?.GetTexture(ShaderProperty.mainTexture)
            ?? item.material.mainTexture;
        if (texture is null)
            return;
        Rlgl.ActiveTextureSlot(ShaderProgram.mainTextureUnit);
        Rlgl.EnableTexture(GpuTexture.IdOf(texture));
    }

    private static int DrawMesh(in DrawItem item, bool closeUp)
    {
        var mesh = GpuMesh.Of(closeUp ? item.mesh!.closeUp ?? item.mesh : item.mesh!);
        mesh.Bind();
        if (item.part != DrawItem.allParts)
            return mesh.Draw(item.part);
        // Parts are drawn one by one, and their sum feeds the triangle count that triggers
        // flushes.
        int drawn = 0;
        for (int part = 0; part < mesh.partCount; part++)
            drawn += mesh.Draw(part);
        return drawn;
    }
}
