using System.Numerics;

namespace Engine.Models;

/// <summary>
/// A mesh generated from parts: x right, y forwards, z up, with the origin on the floor. It is built when its vertices are first
/// read, so a server never builds it.
/// </summary>
public class Model : Mesh
{
    public List<ModelPart> parts = [];

    /// <summary>The model that this one is mounted on, as a turret on its hull. They occlude each other's light.</summary>
    public Model? on;

    /// <summary>The position on that model.</summary>
    public Vector3 at;

    /// <summary>Strength of the ambient occlusion.</summary>
    public float darkening = 1;

    /// <summary>Replaces ambient occlusion by a gradient: brightness at the floor (x), and its increase per unit of height (y).</summary>
    public Vector2 rising;

    /// <summary>Visible from all sides in battle, as the turning key is: no hidden faces are removed.</summary>
    public bool whole;

    private const float battleDetail = 0.5f;
    private const float crowdDetail = 0.3f;
    private const float closeUpDetail = 1.7f;
    private const float battleEdge = 0.5f;
    private const float crowdEdge = 1;
    private const float closeUpEdge = 0.28f;

    private readonly List<Model> _carried = [];
    private StandIn? _standIn;
    private CloseUp? _closeUp;
    private InCrowd? _inCrowd;

    public override Mesh? standIn
    {
        get
        {
            Build();
            return _standIn;
        }
    }
    public override Mesh closeUp => _closeUp ??= new(this);
    public override Mesh inCrowd => _inCrowd ??= new(this);

    protected internal override void OnAfterDeserialize()
    {
        if (on is not null && !on._carried.Contains(this))
            on._carried.Add(this);
        _closeUp = null;
        _inCrowd = null;
        Forget();
    }

    protected override void OnBuild()
    {
        var builder = Finish(battleDetail, battleEdge, forBattle: true);
        Pack(builder, Fill);
        _standIn = builder.standInTriangles.Count == 0 ? null : new StandIn(builder);
    }

    private MeshBuilder Finish(float detail, float longestEdge, bool forBattle)
    {
        var builder = AddParts(detail, forBattle);
        if (forBattle && !whole)
            HiddenFaceRemoval.Apply(builder);
        // Only ambient occlusion changes within a face.
        if (!forBattle || (darkening > 0 && rising == default))
            MeshPostProcessing.Split(builder, longestEdge);
        if (rising != default)
            BrightenUpwards(builder);
        else if (darkening > 0)
            Darken(builder, (forBattle ? 0.66f : 0.85f) * darkening);
        MeshPostProcessing.JoinOutward(builder);
        if (forBattle && !whole)
            HiddenFaceRemoval.Apply(builder);
        MeshPostProcessing.Weld(builder);
        return builder;
    }

    private MeshBuilder AddParts(float detail, bool forBattle)
    {
        var builder = new MeshBuilder(detail, forBattle);
        foreach (var part in parts)
            part.AddTo(builder);
        return builder;
    }

    private void BrightenUpwards(MeshBuilder builder)
    {
        for (int i = 0; i < builder.corners.Count; i++)
        {
            var corner = builder.corners[i];
            corner.sky = Math.Clamp(rising.X + corner.position.Z * rising.Y, rising.X * 0.8f, 1) * (corner.normal.Z < -0.2f ? 0.75f : 1);
            builder.corners[i] = corner;
        }
    }

    private void Darken(MeshBuilder builder, float strength)
    {
        var place = PlaceInWhole();
        var others = new List<(MeshBuilder, Vector3)>();
        Root().Collect(others, Vector3.Zero, this);
        others.Add((builder, place));
        var map = MapOf(others);
        for (int i = 0; i < builder.corners.Count; i++)
        {
            var corner = builder.corners[i];
            float hidden = map.Hides(corner.position + place + corner.normal * 0.035f);
            if (corner.normal.Z < -0.3f)
                hidden = MathF.Max(hidden, 0.6f);
            corner.sky = Math.Clamp(1 - hidden * strength * 1.25f, 0.18f, 1);
            builder.corners[i] = corner;
        }
    }

    private Model Root() => on is null ? this : on.Root();

    private Vector3 PlaceInWhole() => on is null ? default : on.PlaceInWhole() + at;

    /// <summary>Collects all models of the whole that occlude light, with their positions.</summary>
    private void Collect(List<(MeshBuilder, Vector3)> into, Vector3 place, Model except)
    {
        if (!ReferenceEquals(this, except) && darkening > 0)
            into.Add((AddParts(battleDetail, forBattle: true), place));
        foreach (var piece in _carried)
            piece.Collect(into, place + piece.at, except);
    }

    private static HeightMap MapOf(List<(MeshBuilder builder, Vector3 place)> pieces)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var (builder, place) in pieces)
        foreach (var corner in builder.corners)
        {
            var point = corner.position + place;
            min = Vector2.Min(min, point.AsVector2());
            max = Vector2.Max(max, point.AsVector2());
        }
        var map = new HeightMap(min, max, floor: 0);
        foreach (var (builder, place) in pieces)
            for (int i = 0; i < builder.triangles.Count; i += 3)
                map.Add(At(builder, i) + place, At(builder, i + 1) + place, At(builder, i + 2) + place);
        return map;

        static Vector3 At(MeshBuilder builder, int index) => builder.corners[builder.triangles[index]].position;
    }

    private delegate void Filling(
        Vector3[] vertices,
        Vector3[] normals,
        Vector3[] outlineNormals,
        Vector2[] uv,
        Color32[] colors,
        int[][] triangles
    );

    /// <summary>From model space, where positive z is up, to the world's, where negative z is.</summary>
    private static Vector3 ToWorld(Vector3 vector) => new(vector.X, vector.Y, -vector.Z);

    private static void Pack(MeshBuilder builder, Filling fill)
    {
        var corners = builder.corners;
        int count = corners.Count;
        var vertices = new Vector3[count];
        var normals = new Vector3[count];
        var outward = new Vector3[count];
        var uv = new Vector2[count];
        var colors = new Color32[count];
        for (int i = 0; i < count; i++)
        {
            var corner = corners[i];
            vertices[i] = ToWorld(corner.position);
            normals[i] = ToWorld(corner.normal);
            outward[i] = ToWorld(corner.outward);
            uv[i] = new((int)corner.paint, corner.glow);
            byte shade = (byte)Math.Clamp(corner.shade * 127, 0, 255);
            colors[i] = new(shade, shade, shade, (byte)(corner.sky * 255));
        }
        fill(vertices, normals, outward, uv, colors, [Clockwise(builder.triangles)]);
    }

    private static int[] Clockwise(List<int> triangles)
    {
        var turned = new int[triangles.Count];
        for (int i = 0; i < turned.Length; i += 3)
        {
            turned[i] = triangles[i];
            turned[i + 1] = triangles[i + 2];
            turned[i + 2] = triangles[i + 1];
        }
        return turned;
    }

    private sealed class StandIn : Mesh
    {
        public StandIn(MeshBuilder builder)
        {
            var corners = builder.standInCorners;
            var outward = corners.Select(corner => ToWorld(corner.outward)).ToArray();
            Fill(
                [.. corners.Select(corner => ToWorld(corner.position))],
                outward,
                outward,
                [],
                [],
                [
                    [.. builder.standInTriangles],
                ]
            );
        }
    }

    /// <summary>The level of detail for menus: more sides, no hidden faces removed.</summary>
    private sealed class CloseUp(Model model) : Mesh
    {
        protected override void OnBuild() => Pack(model.Finish(closeUpDetail, closeUpEdge, forBattle: false), Fill);
    }

    /// <summary>The level of detail for crowds: fewer sides and longer edges.</summary>
    private sealed class InCrowd(Model model) : Mesh
    {
        protected override void OnBuild() => Pack(model.Finish(crowdDetail, crowdEdge, forBattle: true), Fill);
    }
}
