using System.Numerics;

namespace Game;

public enum SceneLevelSectorComponentCollisionType
{
    Wall,
    Surface,
}

/// <summary>A baked floor or wall. Leads from a collider to its sector.</summary>
public class SceneLevelSectorComponent : LevelGeometry.SceneLevelSectorComponentInternal
{
    public SceneLevelSector sector => _sector;

    internal Material? GetMaterial() => meshRenderer.material;

    internal void SetMaterial(Material? material, bool overwrite)
    {
        if (overwrite || meshRenderer.material is null)
            meshRenderer.material = material;
    }

    /// <summary>Fits the collider to the mesh: the whole outline of a floor, or the upper edge of a wall.</summary>
    public void RecalculateCollider(SceneLevelSectorComponentCollisionType type)
    {
        var outline = Array.ConvertAll(inner.mesh!.vertices, static vertex => vertex.AsVector2());
        if (type == SceneLevelSectorComponentCollisionType.Surface)
            GetCollider<PolygonCollider>().path = outline;
        else
            GetCollider<EdgeCollider>().path = outline[..2];
    }

    private protected T GetCollider<T>()
        where T : Collider => GetComponent<T>() ?? sceneObject.AddComponent<T>();
}

/// <summary>A floor whose scene object has its own collider.</summary>
public sealed class SceneLevelSectorComponentSurface : SceneLevelSectorComponent
{
    protected override void OnCreate() => GetCollider<PolygonCollider>();
}

/// <summary>A wall whose scene object has its own collider.</summary>
public sealed class SceneLevelSectorComponentWall : SceneLevelSectorComponent
{
    protected override void OnCreate() => GetCollider<EdgeCollider>();
}
