namespace Game;

/// <summary>What the game plays on: the scene object baked from one sector of the floor plan.</summary>
public sealed class SceneLevelSector : LevelGeometry.SceneLevelSectorInternal
{
    public int index => _index;

    public Material? GetFloorMaterial() => _floor?.GetMaterial();

    public Material? GetWallMaterial(int index) => index < _walls.Count ? _walls[index].GetMaterial() : null;

    /// <summary>Changes what is seen of the floor and leaves its collider alone.</summary>
    public void ShowFloor(Mesh mesh) => _floor!.inner.mesh = mesh;

    /// <summary>Without overwrite only a floor that has no material takes this one.</summary>
    public void SetFloorMaterial(Material? material, bool overwrite) => _floor?.SetMaterial(material, overwrite);

    public void SetWallMaterial(Material? material, bool overwrite)
    {
        foreach (var wall in _walls)
            wall.SetMaterial(material, overwrite);
    }
}
