namespace Game;

/// <summary>The scene object baked from one sector of the floor plan, which the game uses.</summary>
public sealed class SceneLevelSector : LevelGeometry.SceneLevelSectorInternal
{
    public int index => _index;

    public Material? GetFloorMaterial() => _floor?.GetMaterial();

    public Material? GetWallMaterial(int index) => index < _walls.Count ? _walls[index].GetMaterial() : null;

    /// <summary>Replaces the visible mesh of the floor; the collider remains.</summary>
    public void ShowFloor(Mesh mesh) => _floor!.inner.mesh = mesh;

    /// <summary>Without overwrite, it only sets a missing material.</summary>
    public void SetFloorMaterial(Material? material, bool overwrite) => _floor?.SetMaterial(material, overwrite);

    public void SetWallMaterial(Material? material, bool overwrite)
    {
        foreach (var wall in _walls)
            wall.SetMaterial(material, overwrite);
    }
}
