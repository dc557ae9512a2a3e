using System.Numerics;

namespace Game;

/// <summary>A wall to be baked: its mesh, where it stands, its paint and its layer.</summary>
public readonly record struct SceneLevelSectorComponentWallConfiguration(Mesh mesh, Vector3 center, Material? material, int layer);
