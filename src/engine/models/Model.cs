using System.Numerics;

namespace Engine.Models;

/// <summary>
/// A mesh described by parts: x right, y forwards, z up, with the origin on the floor. It is worked out when somebody first
/// asks for it, so a server never does.
/// </summary>
public class Model : Mesh
{
    public List<ModelPart> parts = [];

    /// <summary>The piece that this one is mounted on, and where: they darken each other.</summary>
    public Model? on;
    public Vector3 at;

    /// <summary>How strongly it is darkened where it sees little of the sky.</summary>
    public float darkening = 1;

    /// <summary>For things on the floor in place of that: brightness at the floor, and what each unit of height adds.</summary>
    public Vector2 rising;

    /// <summary>Seen from all sides also in battle, like a key that turns.</summary>
    public bool whole;

    private const float battleDetail = 0.5f;
    private const float closeUpDetail = 1.7f;
    private const float battleEdge = 0.5f;
    private const float closeUpEdge = 0.28f;

    private readonly List<Model> _carried = [];
    private StandIn? _standIn;
    private CloseUp? _closeUp;

    public override Mesh? standIn
    {
        get
        {
            Build();
            return _standIn;
        }
    }
    public override Mesh closeUp => _closeUp ??= new(this);

    protected internal override void OnAfterDeserialize()
    {
        if (on is not null && !on._carried.Contains(this))
            on._carried.Add(this);
        _closeUp = null;
        Forget();
    }

    protected override void OnBuild()
    {
        var shape = Finish(battleDetail, forBattle: true);
        Pack(shape, Fill);
        _standIn = shape.standInTriangles.Count == 0 ? null : new StandIn(shape);
    }

    private Shape Finish(float detail, bool forBattle)
    {
        var shape = AddParts(detail, forBattle);
        if (forBattle && !whole)
            VisibleSkin.Keep(shape);
        Finishing.Split(shape, forBattle ? battleEdge : closeUpEdge);
        if (rising != default)
            BrightenUpwards(shape);
        else if (darkening > 0)
            Darken(shape, (forBattle ? 0.66f : 0.85f) * darkening);
        Finishing.JoinOutward(shape);
        if (forBattle && !whole)
            VisibleSkin.Keep(shape);
        Finishing.Weld(shape);
        return shape;
    }

    private Shape AddParts(float detail, bool forBattle)
    {
        var shape = new Shape(detail, forBattle);
        foreach (var part in parts)
            part.AddTo(shape);
        return shape;
    }

    private void BrightenUpwards(Shape shape)
    {
        for (int i = 0; i < shape.corners.Count; i++)
        {
            var corner = shape.corners[i];
            corner.sky = Math.Clamp(rising.X + corner.position.Z * rising.Y, rising.X * 0.8f, 1) * (corner.normal.Z < -0.2f ? 0.75f : 1);
            shape.corners[i] = corner;
        }
    }

    private void Darken(Shape shape, float strength)
    {
        var place = PlaceInWhole();
        var others = new List<(Shape, Vector3)>();
        Root().Collect(others, Vector3.Zero, this);
        others.Add((shape, place));
        var map = MapOf(others);
        for (int i = 0; i < shape.corners.Count; i++)
        {
            var corner = shape.corners[i];
            float hidden = map.Hides(corner.position + place + corner.normal * 0.035f);
            if (corner.normal.Z < -0.3f)
                hidden = MathF.Max(hidden, 0.6f);
            corner.sky = Math.Clamp(1 - hidden * strength * 1.25f, 0.18f, 1);
            shape.corners[i] = corner;
        }
    }

    private Model Root() => on is null ? this : on.Root();

    private Vector3 PlaceInWhole() => on is null ? default : on.PlaceInWhole() + at;

    /// <summary>Every piece of the whole that throws darkness, with its place.</summary>
    private void Collect(List<(Shape, Vector3)> into, Vector3 place, Model except)
    {
        if (!ReferenceEquals(this, except) && darkening > 0)
            into.Add((AddParts(battleDetail, forBattle: true), place));
        foreach (var piece in _carried)
            piece.Collect(into, place + piece.at, except);
    }

    private static HeightMap MapOf(List<(Shape shape, Vector3 place)> pieces)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var (shape, place) in pieces)
        foreach (var corner in shape.corners)
        {
            var point = corner.position + place;
            min = Vector2.Min(min, new(point.X, point.Y));
            max = Vector2.Max(max, new(point.X, point.Y));
        }
        var map = new HeightMap(min, max, floor: 0);
        foreach (var (shape, place) in pieces)
            for (int i = 0; i < shape.triangles.Count; i += 3)
                map.Add(At(shape, i) + place, At(shape, i + 1) + place, At(shape, i + 2) + place);
        return map;

        static Vector3 At(Shape shape, int index) => shape.corners[shape.triangles[index]].position;
    }

    private delegate void Filling(
        Vector3[] vertices,
        Vector3[] normals,
        Vector3[] outlineNormals,
        Vector2[] uv,
        Color32[] colors,
        int[][] triangles
    );

    /// <summary>From heights that count upwards to the world's, where negative z is up.</summary>
    private static Vector3 ToWorld(Vector3 vector) => new(vector.X, vector.Y, -vector.Z);

    private static void Pack(Shape shape, Filling fill)
    {
        var corners = shape.corners;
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
        fill(vertices, normals, outward, uv, colors, [Clockwise(shape.triangles)]);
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
        public StandIn(Shape shape)
        {
            var corners = shape.standInCorners;
            var outward = corners.Select(corner => ToWorld(corner.outward)).ToArray();
            Fill(
                [.. corners.Select(corner => ToWorld(corner.position))],
                outward,
                outward,
                [],
                [],
                [
                    [.. shape.standInTriangles],
                ]
            );
        }
    }

    /// <summary>The same parts with more sides, seen from anywhere.</summary>
    private sealed class CloseUp(Model model) : Mesh
    {
        protected override void OnBuild() => Pack(model.Finish(closeUpDetail, forBattle: false), Fill);
    }
}
