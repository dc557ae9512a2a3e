namespace Desktop;

/// <summary>
/// Draws the outline that shows through walls only for tanks that may be behind a wall, which saves two passes for all others.
/// </summary>
internal sealed class HiddenOutlines
{
    private const float alwaysPasses = 8; // the depth comparison that marks such outlines in a material
    private const float lowestWall = 1.2f;
    private const float longestView = 1.5f; // how far behind a wall a tank can be hidden by it

    private readonly List<Bounds> _walls = [];
    private readonly List<MeshRenderer> _tanks = [];

    public void Note(MeshRenderer renderer, in Bounds bounds)
    {
        if (renderer.material is not { } material)
            return;
        if (material.outline > 0)
        {
            if (material.GetFloat(ShaderProperty.outlineDepthTest) == alwaysPasses)
                _tanks.Add(renderer);
        }
        else if (bounds.min.Z < -lowestWall)
            _walls.Add(bounds);
    }

    /// <summary>Adds the outlines of hidden tanks, and clears what was noted.</summary>
    public void AddTo(DrawList list)
    {
        foreach (var tank in _tanks)
        {
            if (!IsNearWall(tank.bounds))
                continue;
            var mesh = tank.mesh!.standIn ?? tank.mesh;
            DrawListBuilder.AddMesh(list, tank.material!, tank, mesh, DrawItem.allParts, step: DrawStep.HiddenSilhouette);
            DrawListBuilder.AddMesh(list, tank.material!, tank, mesh, DrawItem.allParts, step: DrawStep.HiddenOutline);
        }
        _tanks.Clear();
        _walls.Clear();
    }

    private bool IsNearWall(in Bounds tank)
    {
        foreach (var wall in _walls)
            if (
                tank.min.X - longestView < wall.max.X
                && tank.max.X + longestView > wall.min.X
                && tank.min.Y - longestView < wall.max.Y
                && tank.max.Y + longestView > wall.min.Y
            )
                return true;
        return false;
    }
}
