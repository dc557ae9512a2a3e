namespace Desktop;

/// <summary>
/// Finds the tanks whose outline shows through walls and that may stand behind one: only for these it is worth drawing.
/// </summary>
internal sealed class HiddenOutlines
{
    private const float alwaysPasses = 8; // a comparison of depth
    private const float lowestWall = 1.2f;
    private const float longestView = 1.5f; // a wall hides what stands so far behind it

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

    /// <summary>And forgets them.</summary>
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
