/*
 * Keeps a list of the player tanks in a polygon collider, and draws that polygon as a framed,
 * tinted area. Collider events feed the trigger that holds the list; subclasses read it through
 * tanks, after calling UpdateStaticTriggerableVolume to purge it. Whether the area works follows
 * from active, and RefreshActiveState brings the collider, the material and the list in line with
 * it.
 */
using System.Numerics;

namespace Game;

/// <summary>An area that does something to the players' tanks inside. Switches turn it on or off.</summary>
public abstract class StaticTriggerableVolume : StaticActivateableObject
{
    /// <summary>Works while it is switched off.</summary>
    public bool defaultEnabled = true;

    /// <summary>Height of the painted area over the floor.</summary>
    public float meshHeight;
    public Material? disabledMaterial;

    protected List<PlayerTank> tanks => _tankTrigger.tanks;
    /// <summary>
    /// On when exactly one of the two is true: with defaultEnabled true, being active turns the
    /// area off; with false, it turns it on.
    /// </summary>
    protected bool volumeEnabled => defaultEnabled != active;

    private const float frameWidth = 0.14f;
    private const byte tintInside = 128;

    private readonly TankCollectionTrigger _tankTrigger = new();
    private PolygonCollider _collider = null!;
    private MeshRenderer? _renderer;
    private Material? _defaultMaterial;

    protected override void OnCreate()
    {
        _collider = GetComponent<PolygonCollider>()!;
        _renderer = GetComponent<MeshRenderer>();
        if (_renderer != null)
        {
            _defaultMaterial = _renderer.material;
            _renderer.mesh = CreateMesh();
        }
        base.OnCreate();
    }

    /// <summary>A frame shows exactly where the area ends. The tint inside is weaker.</summary>
    private Mesh CreateMesh()
    {
        // Clockwise, since Triangulator gives no triangles for a counter-clockwise ring.
        Vector2[] outline = [.. Polygon.MakeCounterClockwise(_collider.path).Reverse()];
        var inwards = Polygon.GetPolygonNormals(outline);
        Vector2[] inner = [.. outline.Select((corner, i) => corner + inwards[i] * frameWidth)];
        int count = outline.Length;
        var frame = new int[6 * count];
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            // Two triangles per side, between the outline and the inner ring. With 4 corners, side
            // 3 wraps to next = 0 and gives 3, 0, 7 and 7, 0, 4.
            new[] { i, next, count + i, count + i, next, count + next }.CopyTo(frame, 6 * i);
        }
        // The inner ring comes twice because a vertex has only one colour: with 4 corners, 4 to 7
        // are opaque for the frame and 8 to 11 tinted for the inside, whose indices are therefore
        // shifted by 8.
        Vector2[] corners = [.. outline, .. inner, .. inner];
        var inside = Triangulator.Triangulate([.. inner]) ?? [];
        return new()
        {
            vertices = [.. corners.Select(corner => new Vector3(corner, -meshHeight))],
            normals = [.. corners.Select(static _ => -Vector3.UnitZ)],
            uv = corners,
            colors = [.. corners.Select((_, i) => new Color32(255, 255, 255, i < 2 * count ? byte.MaxValue : tintInside))],
            triangles =
            [
                [.. frame, .. inside.Select(corner => corner + 2 * count)],
            ],
        };
    }

    protected override void OnColliderEnter(Collider other) => _tankTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankTrigger.OnColliderExit(other);

    protected virtual void UpdateStaticTriggerableVolume()
    {
        if (tanks.Count > 0)
            _tankTrigger.PurgeEmptyTanks();
    }

    protected override void RefreshActiveState()
    {
        base.RefreshActiveState();
        _collider.enabled = volumeEnabled;
        if (_renderer != null)
            _renderer.material = volumeEnabled ? _defaultMaterial : disabledMaterial ?? _defaultMaterial;
        if (!volumeEnabled)
            _tankTrigger.Clear(); // now, as the trigger only tells in the next frame who has left
    }

    protected override void OnActivate(TankPlayer.TankPlayerReference player) { }

    protected override void OnDeactivate(TankPlayer.TankPlayerReference player) { }
}
