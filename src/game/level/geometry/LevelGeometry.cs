/*
 * Stores the plan as three lists and edits it so that lists, id maps and cross references agree.
 * Vertices and edges are found by id through the maps, which hold list positions, while sectors
 * are known by position alone. The public editing methods sample materials from the baked objects
 * where requested, change the items, close the gaps in the lists and have the baked objects
 * rebuilt. AddVertex, AddEdge and DeleteEdges do the low-level work for shapes and vertices.
 * InitializeValues has to run before any query by id, because the maps are null until then.
 */
using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>
/// The floor plan of an arena: vertices, directed edges and sectors on a grid of 32 points per world unit. It changes only while an
/// arena is authored. The game uses the scene objects baked from it.
/// </summary>
public sealed partial class LevelGeometry : Component
{
    public Material? defaultFloorMaterial;
    public Material? defaultWallMaterial;

    public IReadOnlyList<LevelVertex> vertices => _vertices;
    public IReadOnlyList<LevelEdge> edges => _edges;
    public IReadOnlyList<LevelSector> sectors => _sectors;

    /// <summary>
    /// A vertex's position in this list is its index, and edges and neighbours refer to it by that
    /// number, so removals have to go through RemoveAndRenumber.
    /// </summary>
    [Authored]
    private List<LevelVertex> _vertices = [];

    [Authored]
    private List<LevelEdge> _edges = [];

    [Authored]
    private List<LevelSector> _sectors = [];

    // List indices by item id, rebuilt after loading.
    private Dictionary<long, int>? _vertexIndices;
    private Dictionary<long, int>? _edgeIndices;

    /// <summary>Finds the plan in the open scenes, or creates an empty one.</summary>
    public static LevelGeometry GetLevelGeometryInScene()
    {
        var found = new List<LevelGeometry>();
        Scenes.FindAll(found);
        if (found.Count > 0)
            return found[0];
        var geometry = new SceneObject("LevelGeometry").AddComponent<LevelGeometry>();
        geometry.InitializeValues(force: true);
        return geometry;
    }

    protected override void OnAfterDeserialize() => InitializeValues(force: true);

    protected override void OnBeforeSerialize() => InitializeValues(force: false);

    protected override void OnEditorDraw() => Draw();

    /// <summary>Rebuilds everything that is not stored: the id maps, the items' references to the plan, and the sector indices.</summary>
    public void InitializeValues(bool force)
    {
        // A missing map has a null count, which equals no number, so the first call rebuilds.
        // Equal counts are taken to mean that the maps are current, so a change that keeps the
        // counts must update the maps itself or pass force.
        if (!force && _vertexIndices?.Count == _vertices.Count && _edgeIndices?.Count == _edges.Count)
            return;
        _vertexIndices = new(_vertices.Count);
        _edgeIndices = new(_edges.Count);
        for (int i = 0; i < _vertices.Count; i++)
        {
            _vertices[i].inner.levelGeometry = this;
            // Add throws if two vertices share a point, because they would have the same id.
            _vertexIndices.Add(_vertices[i].inner.id, i);
        }
        for (int i = 0; i < _edges.Count; i++)
        {
            _edges[i].inner.levelGeometry = this;
            _edgeIndices.Add(_edges[i].inner.id, i);
        }
        for (int i = 0; i < _sectors.Count; i++)
        {
            _sectors[i].inner.levelGeometry = this;
            _sectors[i].inner.OnDeserialized(i);
        }
    }

    /// <summary>Draws corners and edges in the editor view.</summary>
    public void Draw()
    {
        EditorView.color = new(0, 1, 1);
        foreach (var vertex in _vertices)
            EditorView.DrawSphere((Vector3)vertex.point, IntVector2.worldScale / 2);
        EditorView.color = new(0, 1, 1, 0.25f);
        foreach (var edge in _edges)
            EditorView.DrawLine((Vector3)edge.vertex0!.point, (Vector3)edge.vertex1!.point);
    }

    // ---- queries; null or -1 if not found ----

    public static long GetVertexId(IntVector2 point) => ((long)point.y << 32) | (uint)point.x;

    /// <summary>
    /// The end index goes into the upper 32 bits and the start index into the lower. From 5 to 2
    /// gives 2 * 4294967296 + 5 = 8589934597, from 2 to 5 gives 21474836482, so the two directions
    /// of a border have separate ids. The cast to uint stops a negative lower half from setting the
    /// upper bits.
    /// </summary>
    public static long GetEdgeId(int vertexIndex0, int vertexIndex1) => ((long)vertexIndex1 << 32) | (uint)vertexIndex0;

    public int GetVertexIndex(long id) => _vertexIndices!.GetValueOrDefault(id, -1);

    public int GetVertexIndex(IntVector2 point) => GetVertexIndex(GetVertexId(point));

    /// <summary>
    /// An int is a list index and a long is an id, and the argument's type alone picks the
    /// overload. An index held in a long would be looked up as an id. The edge queries follow the
    /// same rule.
    /// </summary>
    public LevelVertex? GetVertex(int index) => index >= 0 && index < _vertices.Count ? _vertices[index] : null;

    public LevelVertex? GetVertex(long id) => GetVertex(GetVertexIndex(id));

    public LevelVertex? GetVertex(IntVector2 point) => GetVertex(GetVertexIndex(point));

    public int GetEdgeIndex(long id) => _edgeIndices!.GetValueOrDefault(id, -1);

    public int GetEdgeIndex(int vertexIndex0, int vertexIndex1) => GetEdgeIndex(GetEdgeId(vertexIndex0, vertexIndex1));

    public int GetEdgeIndex(LevelVertex vertex0, LevelVertex vertex1) => GetEdgeIndex(vertex0.inner.index, vertex1.inner.index);

    public int GetEdgeIndex(IntVector2 point0, IntVector2 point1) => GetEdgeIndex(GetVertexId(point0), GetVertexId(point1));

    public int GetEdgeIndex(long vertexId0, long vertexId1)
    {
        int vertexIndex0 = GetVertexIndex(vertexId0),
            vertexIndex1 = GetVertexIndex(vertexId1);
        // Stops here if a vertex is missing, so that -1 is not packed into an edge id.
        return vertexIndex0 < 0 || vertexIndex1 < 0 ? -1 : GetEdgeIndex(vertexIndex0, vertexIndex1);
    }

    public LevelEdge? GetEdge(int index) => index >= 0 && index < _edges.Count ? _edges[index] : null;

    public LevelEdge? GetEdge(long id) => GetEdge(GetEdgeIndex(id));

    public LevelEdge? GetEdge(int vertexIndex0, int vertexIndex1) => GetEdge(GetEdgeIndex(vertexIndex0, vertexIndex1));

    public LevelEdge? GetEdge(LevelVertex vertex0, LevelVertex vertex1) => GetEdge(GetEdgeIndex(vertex0, vertex1));

    public LevelEdge? GetEdge(long vertexId0, long vertexId1) => GetEdge(GetEdgeIndex(vertexId0, vertexId1));

    public LevelEdge? GetEdge(IntVector2 point0, IntVector2 point1) => GetEdge(GetEdgeIndex(point0, point1));

    public LevelSector? GetSector(int index) => index >= 0 && index < _sectors.Count ? _sectors[index] : null;

    // ---- editing ----

    /// <summary>
    /// Adds a closed polygon, whose last point repeats the first. Sectors under it are split along its border; uncovered space
    /// becomes a new sector. Invalid polygons are ignored.
    /// </summary>
    public void AddShape(List<IntVector2> shape)
    {
        if (!IntPolygon2D.IsValid(shape))
            return;
        SampleSceneSectorValues();
        // Corrects the list itself, before the splitter and the clipper read it.
        IntPolygon2D.CorrectWindingOrder(shape);
        var touched = this.GetOverlappingSectors(shape);
        var crossings = new CrossingSplitter(shape, touched);

        // Each Split call gets this same list, which starts with the whole polygon. What it holds
        // after the last call becomes new sectors that copy from no other.
        var shapes = new List<PolyPath64> { (PolyPath64)new PolyTree64().AddChild(crossings.GetPolygon()) };
        var splitSectors = new List<LevelSectorSplitInfo>();
        var clipper = CreateClipper();
        foreach (var sector in touched)
            sector.inner.Split(shapes, splitSectors, clipper, crossings);
        // A null shape after Split marks a sector for removal. It has to go before new sectors are
        // created, since AddEdge returns an existing edge with its old sector.
        DeleteSectors(touched.FindAll(static sector => sector.shape is null), registerUndo: false);
        touched.RemoveAll(static sector => sector.shape is null);
        foreach (var info in splitSectors)
            touched.Add(CreateSector(info.node, info.sector));
        foreach (var node in shapes)
            touched.Add(CreateSector(node, null));
        foreach (var sector in touched)
            sector.inner.RefreshSceneSector(refreshNeighbors: false, force: true);
    }

    /// <summary>Merges the connected sectors into the target and removes them from the list.</summary>
    public void MergeSectors(LevelSector? targetSector, List<LevelSector> mergedSectors, bool registerUndo)
    {
        if (targetSector is null || mergedSectors.Count == 0)
            return;
        if (registerUndo)
            SampleSceneSectorValues();
        var group = new List<LevelSector>();
        var bordering = new List<LevelEdge>();
        // Repeats until a pass adds nothing, so the order of the list does not matter. If B
        // touches the target, C touches only B and the list is [C, B], the first pass takes B, the
        // second takes C and the third ends the loop. Starting at -1 makes the first pass run
        // although the group is empty.
        for (int moved = -1; moved != group.Count; )
        {
            moved = group.Count;
            for (int i = 0; i < mergedSectors.Count; )
            {
                var candidate = mergedSectors[i];
                int count = bordering.Count;
                candidate.AddBorderingEdgesToList(bordering, targetSector);
                candidate.AddBorderingEdgesToList(bordering, group);
                if (bordering.Count == count)
                {
                    i++;
                    continue;
                }
                // The candidate has added its edges towards the group, and this adds the members'
                // edges towards the candidate. It joins the group only afterwards, so it is not
                // compared with itself.
                foreach (var member in group)
                    member.AddBorderingEdgesToList(bordering, candidate);
                group.Add(candidate);
                mergedSectors.RemoveAt(i);
            }
        }
        if (group.Count == 0 || !targetSector.inner.MergeSectors(group))
            return;
        foreach (var member in group)
            member.inner.OnMerged();
        DeleteEdges(bordering.ConvertAll(static edge => edge.inner.id), removeVertices: true);
        RemoveAndRenumber(_sectors, group);
        RefreshSceneSectors(force: true);
    }

    public void DeleteSector(LevelSector? sector, bool registerUndo)
    {
        if (sector is not null)
            DeleteSectors([sector], registerUndo);
    }

    public void DeleteSectors(List<LevelSector> deletedSectors, bool registerUndo)
    {
        var deleted = deletedSectors.FindAll(static sector => sector is { index: >= 0 });
        if (deleted.Count == 0)
            return;
        if (registerUndo)
            SampleSceneSectorValues();
        foreach (var sector in deleted)
            sector.inner.OnDeleted();
        RemoveAndRenumber(_sectors, deleted);
        // Sectors behind the deleted ones have new indices, and baked objects are matched by
        // index, so they are rebuilt even if they look current.
        RefreshSceneSectors(force: true);
    }

    public void DeleteVertex(LevelVertex? vertex, bool registerUndo)
    {
        if (vertex is not null)
            DeleteVertices([vertex], registerUndo);
    }

    /// <summary>Removes vertices and joins the edges on both sides. Skips vertices that cannot be removed.</summary>
    public void DeleteVertices(List<LevelVertex> vertices, bool registerUndo)
    {
        if (vertices.Count == 0)
            return;
        if (registerUndo)
            SampleSceneSectorValues();
        var deleted = new List<LevelVertex>(vertices.Count);
        // Each check sees the result of earlier removals. Given all four corners of a lone square,
        // the first goes and the other three stay, as a triangle cannot lose a corner. Once its id
        // has left the map, a vertex has the index -1, so a repeated entry is skipped.
        foreach (var vertex in vertices)
            if (vertex is not null && vertex.inner.index >= 0 && vertex.inner.canDelete)
            {
                vertex.inner.OnDeleted();
                _vertexIndices!.Remove(vertex.inner.id);
                deleted.Add(vertex);
            }
        // Runs after the loop, so that indices stay valid while neighbours are being joined.
        RemoveAndRenumber(_vertices, deleted);
    }

    /// <summary>Rebuilds baked objects that are missing or outdated, or all if forced, and removes those without a sector.</summary>
    public void RefreshSceneSectors(bool force)
    {
        foreach (var sector in _sectors)
            sector.inner.RefreshSceneSector(refreshNeighbors: false, force);
        var baked = new List<SceneLevelSector>();
        Scenes.FindAll(baked);
        // Sector indices have no gaps, so after one of 5 sectors is deleted, the baked object with
        // index 4 is left over. An object with index -1 is not touched.
        foreach (var sector in baked)
            if (sector.index >= _sectors.Count)
                SceneObject.Destroy(sector.sceneObject);
    }

    /// <summary>Copies the materials that were set on the baked objects.</summary>
    public void SampleSceneSectorValues()
    {
        foreach (var sector in _sectors)
            sector.inner.SampleSceneSectorValues();
    }

    /// <summary>Call this before any change, or materials set on baked objects get lost.</summary>
    public void PrepareToChangeGeometry(string undoName)
    {
        RegisterUndo(undoName);
        SampleSceneSectorValues();
    }

    /// <summary>Hook for an editor's undo. Recipes do not need it.</summary>
    private static void RegisterUndo(string name) { }

    /// <summary>
    /// Solutions lack points in the middle of a straight side, such as (5, 0) between (0, 0) and
    /// (10, 0). A corner that is needed there has to be put back by splitting the edge.
    /// </summary>
    private static Clipper64 CreateClipper() => new() { ReverseSolution = true, PreserveCollinear = false };

    private LevelSector CreateSector(PolyPath64 node, LevelSector? copySector)
    {
        var sector = new LevelSector();
        sector.inner.levelGeometry = this;
        // This index is the place that the sector takes when it is added below, so the list must
        // not change in between.
        sector.inner.OnDeserialized(_sectors.Count);
        sector.inner.Create(node, copySector);
        _sectors.Add(sector);
        return sector;
    }

    // ---- keeping lists, maps and references consistent ----

    /// <summary>Returns the vertex at the point, and creates it if necessary.</summary>
    internal LevelVertex AddVertex(IntVector2 point)
    {
        if (GetVertex(point) is { } existing)
            return existing;
        var vertex = new LevelVertex(point);
        vertex.inner.levelGeometry = this;
        _vertexIndices!.Add(vertex.inner.id, _vertices.Count);
        _vertices.Add(vertex);
        return vertex;
    }

    internal LevelEdge? AddEdge(LevelVertex vertex0, LevelVertex vertex1, int sectorIndex = -1) =>
        AddEdge(vertex0.inner.index, vertex1.inner.index, sectorIndex);

    /// <summary>Returns the edge between two vertices, and creates it if necessary. An existing edge keeps its sector.</summary>
    internal LevelEdge? AddEdge(int vertexIndex0, int vertexIndex1, int sectorIndex = -1)
    {
        if (GetVertex(vertexIndex0) is not { } vertex0 || GetVertex(vertexIndex1) is not { } vertex1)
        {
            Log.Info("Can't get vertices!");
            return null;
        }
        if (vertex0.point == vertex1.point)
        {
            Log.Info("Zero length edge: " + vertex0.point);
            return null;
        }
        if (GetEdge(vertexIndex0, vertexIndex1) is { } existing)
            return existing;

        var edge = new LevelEdge();
        edge.inner.levelGeometry = this;
        // Sets the vertex indices from which the id is made, so it must come before the id is used
        // as a key.
        edge.inner.OnCreated(vertexIndex0, vertexIndex1, sectorIndex);
        _edgeIndices!.Add(edge.inner.id, _edges.Count);
        _edges.Add(edge);
        // Both ends must know the edge, because canDelete, SetIndex and OnDeleted find edges only
        // through these links.
        vertex0.inner.AddFollowingVertex(vertexIndex1);
        vertex1.inner.AddLeadingVertex(vertexIndex0);
        return edge;
    }

    internal void DeleteEdge(LevelEdge? edge)
    {
        if (edge is not null)
            DeleteEdges([edge.inner.id], removeVertices: false);
    }

    /// <summary>Deletes the edges and, if requested, the vertices that no longer have any.</summary>
    internal void DeleteEdges(List<long> edgeIds, bool removeVertices)
    {
        var deleted = new List<LevelEdge>(edgeIds.Count);
        // An id that is unknown, or was removed earlier in this loop, finds no edge and is passed
        // over, so duplicates do no harm.
        foreach (long id in edgeIds)
            if (GetEdge(id) is { } edge)
            {
                edge.inner.OnDeleted();
                _edgeIndices!.Remove(id);
                deleted.Add(edge);
            }
        // The ends are collected while the edges can still be resolved, but tested for remaining
        // edges only after the removal. A vertex without edges returns early from OnDeleted, so
        // this does not lead back here.
        var ends = removeVertices ? deleted.SelectMany(static edge => new[] { edge.vertex0!, edge.vertex1! }).Distinct().ToList() : [];
        RemoveAndRenumber(_edges, deleted);
        DeleteVertices(ends.FindAll(static vertex => vertex.leadingEdges + vertex.followingEdges == 0), registerUndo: false);
    }

    /// <summary>Removes the items and updates the indices of those behind them.</summary>
    private static void RemoveAndRenumber<T>(List<T> items, List<T> removed)
        where T : LevelItemInternal
    {
        if (removed.Count == 0)
            return;
        var gone = new HashSet<T>(removed, ReferenceEqualityComparer.Instance);
        int to = 0;
        // Removing b from [a, b, c, d] moves c to 1 and d to 2, then the last slot is cut off.
        // Going upwards ensures that each target slot is already free.
        for (int from = 0; from < items.Count; from++)
        {
            if (gone.Contains(items[from]))
                continue;
            items[to] = items[from];
            // The item is in its new slot before its index changes, because a vertex then looks up
            // its neighbours in this same list.
            if (to != from)
                ((ILevelItemInternal)items[to]).index = to;
            to++;
        }
        items.RemoveRange(to, items.Count - to);
    }

    private void OnChangeVertexIndex(long id, int index)
    {
        if (_vertexIndices!.ContainsKey(id))
            _vertexIndices[id] = index;
    }

    private void OnChangeEdgeIndex(long id, int index)
    {
        if (_edgeIndices!.ContainsKey(id))
            _edgeIndices[id] = index;
    }

    /// <summary>Returns false and changes nothing if there already is a vertex with the new id.</summary>
    private bool OnChangeVertexId(long oldId, long newId)
    {
        // The new id is tested first, so that the old entry survives a refusal.
        if (_vertexIndices!.ContainsKey(newId) || !_vertexIndices.Remove(oldId, out int index))
            return false;
        _vertexIndices.Add(newId, index);
        return true;
    }

    private void OnChangeEdgeId(long oldId, long newId)
    {
        if (_edgeIndices!.Remove(oldId, out int index))
            _edgeIndices.TryAdd(newId, index);
    }
}
