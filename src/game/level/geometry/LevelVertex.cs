namespace Game;

/// <summary>A corner of the floor plan, where edges begin and end.</summary>
public sealed class LevelVertex : LevelGeometry.LevelVertexInternal
{
    /// <summary>Position on the grid. Setting it moves the vertex with its edges.</summary>
    public IntVector2 point
    {
        get => _point;
        set => SetPoint(value);
    }

    public int followingEdges => _followingVertexIndices.Count;
    public int leadingEdges => _leadingVertexIndices.Count;

    /// <summary>True if more than one loop, or one border between two sectors, passes through.</summary>
    public bool isHub
    {
        get
        {
            if (_leadingVertexIndices.Count != _followingVertexIndices.Count || _followingVertexIndices.Count >= 3)
                return true;
            foreach (int leading in _leadingVertexIndices)
                if (_followingVertexIndices.FindAll(following => following != leading).Count != 1)
                    return true;
            return false;
        }
    }

    public LevelVertex() { }

    public LevelVertex(IntVector2 point) => _point = point;

    public LevelVertex? GetFollowingVertex(int index) => GetNeighbor(_followingVertexIndices, index);

    public LevelVertex? GetLeadingVertex(int index) => GetNeighbor(_leadingVertexIndices, index);

    public LevelEdge? GetFollowingEdge(int index) => GetFollowingVertex(index) is { } vertex ? _levelGeometry.GetEdge(this, vertex) : null;

    public LevelEdge? GetLeadingEdge(int index) => GetLeadingVertex(index) is { } vertex ? _levelGeometry.GetEdge(vertex, this) : null;

    /// <summary>Removes the vertex and joins its neighbours, unless it cannot be removed.</summary>
    public void Delete() => _levelGeometry.DeleteVertex(this, registerUndo: true);

    private LevelVertex? GetNeighbor(List<int> indices, int index) =>
        index >= 0 && index < indices.Count ? _levelGeometry.GetVertex(indices[index]) : null;
}
