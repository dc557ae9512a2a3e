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

    public override Bounds bounds => Bounds.Between(new(_collider.bounds.min, 0), new(_collider.bounds.max, 0));

    protected List<PlayerTank> tanks => _tankTrigger.tanks;
    protected bool volumeEnabled => defaultEnabled != active;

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

    private Mesh CreateMesh()
    {
        List<Vector2> corners = [.. Polygon.MakeCounterClockwise(_collider.path).Reverse()];
        return new()
        {
            vertices = [.. corners.Select(corner => new Vector3(corner, -meshHeight))],
            normals = [.. corners.Select(static _ => -Vector3.UnitZ)],
            uv = [.. corners],
            colors = [.. corners.Select(static _ => new Color32(255, 255, 255))],
            triangles = [Triangulator.Triangulate(corners) ?? []],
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
            _tankTrigger.Clear(); // a disabled trigger does not say who leaves
    }

    protected override void OnActivate(TankPlayer.TankPlayerReference player) { }

    protected override void OnDeactivate(TankPlayer.TankPlayerReference player) { }
}
