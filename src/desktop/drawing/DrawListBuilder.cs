/*
 * Turns renderers and particles into sorted draw lists, one for the shadow map and one for the
 * view itself. For each view CollectCasters has to run before Collect, because it gathers the
 * solid particles that Collect then adds again as visible items. Meshes go straight into the list,
 * while trails, shapes, sprites and flat particles pass through _flat, whose quads join the list
 * as groups at the end. StartFrame precedes the views of a frame, so that the crowd detail can
 * judge by the frame before.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Culling: collects what a camera sees, and what casts shadows into its view.</summary>
internal sealed class DrawListBuilder
{
    private static readonly Material _casterMaterial = new()
    {
        name = "Shadow",
        shader = "depth",
        doubleSided = true,
    };

    /// <summary>Casters farther outside the view cannot cast a shadow into it.</summary>
    private const float longestShadow = 3;

    /// <summary>Casters above this height are left out: their shadow would fall too far away to be matched to them.</summary>
    private const float highestCaster = 4;

    private readonly ParticlePainter _particles = new();
    private readonly FlatPainter _flat = new();
    private readonly HiddenOutlines _hidden = new();
    private readonly CrowdDetail _crowdDetail = new();

    /// <summary>Provides textures for sprites that are drawings.</summary>
    private ICanvasPainter? _painter;

    public QuadBuffer quads => _flat.quads;

    public void StartFrame(ICanvasPainter? painter)
    {
        _painter = painter;
        _crowdDetail.StartFrame();
    }

    /// <summary>Collects what to draw into the shadow map.</summary>
    public void CollectCasters(List<Renderer> renderers, in View view, in Matrix4x4 worldToShadowMap, bool closeUp, DrawList into)
    {
        into.Clear();
        // Particles belong to the running scene. For another list, such as a portrait's, the
        // layers are 0, so that no layer is asked for.
        _particles.CollectSolids(ReferenceEquals(renderers, Renderer.active) ? view.layers : 0);
        var fromSun = new Frustum(worldToShadowMap, depthFromMinusOne: true);
        var picture = new Frustum(view.worldToClip);
        foreach (var renderer in renderers)
        {
            if (
                renderer is not MeshRenderer { castsShadow: true, mesh: { } mesh } solid
                || solid.materials.Length == 0
                || !IsSeen(view, renderer)
            )
                continue;
            var bounds = solid.bounds;
            // Up is negative z, so max.Z is the lowest point: a box from -6 to -5 is left out, one
            // from -6 to -3 stays. Close-ups have no such limit.
            if (!fromSun.Touches(bounds) || (!closeUp && bounds.max.Z < -highestCaster))
                continue;
            if (MayShade(picture, bounds))
                AddMesh(into, _casterMaterial, solid, closeUp ? mesh : mesh.standIn ?? mesh, DrawItem.allParts);
        }
        // Particles are tested only against the widened view, not against the sun's frustum or the
        // height limit.
        foreach (var particle in _particles.solids)
            if (MayShade(picture, particle.bounds))
                AddParticle(into, _casterMaterial, particle, particle.mesh.standIn ?? particle.mesh);
    }

    public void Collect(List<Renderer> renderers, in View view, bool outlines, DrawList into)
    {
        into.Clear();
        _flat.Begin(view);
        _crowdDetail.StartView(view);
        var frustum = new Frustum(view.worldToClip);
        foreach (var renderer in renderers)
        {
            if (!IsSeen(view, renderer))
                continue;
            if (renderer is TrailRenderer trail)
            {
                // Trails are painted before the bounds test, so they are not culled here.
                TrailPainter.Paint(trail, _flat);
                continue;
            }
            var bounds = renderer.bounds;
            if (!frustum.Touches(bounds))
                continue;
            if (renderer is MeshRenderer { mesh: not null } solid)
            {
                // The distance to the centre of the bounds decides the order among see-through
                // items of equal rank.
                AddParts(into, solid, bounds, Vector3.Distance(view.eye, bounds.center), outlines);
                if (outlines)
                    _hidden.Note(solid, bounds);
            }
            else if (renderer is FlatRenderer shape)
                AddShape(shape);
            else if (renderer is SpriteRenderer { sprite: { } sprite } picture)
                AddSprite(picture, sprite);
        }
        // Waits until the loop has noted the visible meshes.
        _hidden.AddTo(into);
        foreach (var particle in _particles.solids)
            if (frustum.Touches(particle.bounds))
                AddParticle(into, particle.material, particle, particle.mesh);
        if (ReferenceEquals(renderers, Renderer.active))
            _particles.CollectFlat(view.layers, _flat);
        // Groups exist only once all flat things are in. A distance of 0 gives 65535 in a
        // see-through key, so a group follows farther items with the same queue, step and sorting
        // order.
        foreach (var group in _flat.quads.groups)
            into.Add(group.material, 0, 0).quads = group;
        // Sends the vertices once, after the last quad was added and before anything draws them.
        _flat.quads.Upload();
        into.Sort();
    }

    /// <summary>
    /// The size grows by 6 along each axis, thus by 3 on each side: a caster of size 1 is tested as
    /// one of size 7.
    /// </summary>
    private static bool MayShade(in Frustum picture, in Bounds caster) =>
        picture.Touches(new(caster.center, caster.size + new Vector3(2 * longestShadow)));

    private static bool IsSeen(in View view, Renderer renderer) => (view.layers >> renderer.sceneObject.layer & 1) != 0;

    private void AddParts(DrawList into, MeshRenderer renderer, in Bounds bounds, float distance, bool outlines)
    {
        var mesh = renderer.mesh!;
        int parts = Math.Min(mesh.triangles.Length, renderer.materials.Length);
        // Null if outlines are off, no part can be drawn, or the first material is missing or has
        // no outline.
        var outlined = outlines && parts > 0 && renderer.materials[0] is { outline: > 0 } first ? first : null;
        // Only outlined meshes reach Choose, which also counts them, so scenery neither makes a
        // crowd nor loses detail.
        var body = outlined is null ? mesh : _crowdDetail.Choose(mesh, bounds);
        for (int part = 0; part < parts; part++)
            if (renderer.materials[part] is { } material)
                AddMesh(into, material, renderer, body, part, distance);
        // Starts from the original mesh and not from body, so the outline keeps its shape when the
        // crowd detail changes.
        if (outlined is not null)
            AddMesh(into, outlined, renderer, mesh.standIn ?? mesh, DrawItem.allParts, distance, DrawStep.Outline);
    }

    public static void AddMesh(
        DrawList into,
        Material material,
        MeshRenderer renderer,
        Mesh mesh,
        int part,
        float distance = 0,
        DrawStep step = DrawStep.Body
    )
    {
        // Add resets the reused slot, so fields not set here are empty. The reference must be
        // filled before the next Add, which may move the array.
        ref var item = ref into.Add(material, renderer.sortingOrder, distance, step);
        item.mesh = mesh;
        item.part = part;
        item.world = renderer.transform.worldMatrix;
        item.ofRenderer = renderer.properties;
        item.alpha = renderer.alpha;
        var byMaterial = renderer.propertiesByMaterial;
        // A whole mesh has part -1 and takes no properties of a single material; a short array
        // leaves the later parts without any.
        item.ofMaterial = byMaterial is not null && part >= 0 && part < byMaterial.Length ? byMaterial[part] : null;
        // If there is no block the result is null, which fails the test just as a negative index
        // does.
        if (item.ofRenderer?.Find(ShaderProperty.transformMatrix) is >= 0 and var at)
            item.world *= item.ofRenderer.entries[at].matrix;
    }

    private static void AddParticle(DrawList into, Material material, in SolidParticle particle, Mesh mesh)
    {
        ref var item = ref into.Add(material, 0, 0);
        item.mesh = mesh;
        item.part = DrawItem.allParts;
        item.world = particle.world;
        item.endMaterial = particle.endMaterial;
        item.share = particle.share;
    }

    private void AddSprite(SpriteRenderer renderer, Sprite sprite)
    {
        // An area without width means the whole texture. A sprite without a texture comes from the
        // painter's atlas; with no painter or no picture it is left out.
        if (sprite.texture is { } texture)
            _flat.Add(
                renderer,
                sprite,
                GpuTexture.IdOf(texture),
                sprite.area is { width: > 0 } part ? part : new(0, 0, 1, 1),
                isPremultiplied: false
            );
        else if (_painter?.GetPicture(sprite) is var (atlas, area))
            _flat.Add(renderer, sprite, atlas, area, isPremultiplied: true);
    }

    private void AddShape(FlatRenderer shape)
    {
        ref readonly var place = ref shape.transform.worldMatrix;
        // The second row is where the local y axis ends up, and its length is the scale: (0, 2, 0)
        // doubles a width of 1.5 to 3.
        var upwards = new Vector3(place.M21, place.M22, place.M23);
        float scale = upwards.Length(),
            width = shape.width * scale;
        // The scale was measured before this replaces the direction, so the shape keeps its size
        // when it turns to the camera.
        if (shape.facing == Facing.Camera)
            upwards = _flat.Upwards(0);
        // A length of 0 or less makes the shape as long as it is wide.
        _flat.Add(
            shape.shape,
            shape.facing,
            place.Translation,
            upwards,
            width,
            shape.length > 0 ? shape.length * scale : width,
            shape.color,
            shape.material
        );
    }
}
