using System.Numerics;

namespace Game;

/// <summary>Mesh, position, material and layer of a wall to be baked.</summary>
public readonly record struct SceneLevelSectorComponentWallConfiguration(Mesh mesh, Vector3 center, Material? material, int layer);
