/*
 * Holds a vertex's position and its links to neighbours, and keeps both in step with the plan's
 * maps. The vertex id comes from the position and leads to the list index, while edge ids come
 * from the indices. A move therefore changes only the vertex id, and SetPoint updates the map
 * before it stores the point. Renumbering changes the ids of connected edges, so SetIndex passes
 * the new index on to edges and neighbours. To delete a vertex, check canDelete, then call
 * OnDeleted to join its neighbours, and only then drop it from map and list.
 */
namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ILevelVertexInternal : ILevelItemInternal, ILevelItemIdInternal
    {
        void AddFollowingVertex(int vertexIndex);
        void RemoveFollowingVertex(int vertexIndex);
        void AddLeadingVertex(int vertexIndex);
        void RemoveLeadingVertex(int vertexIndex);
        void ReplaceFollowingVertex(int oldIndex, int newIndex);
        void ReplaceLeadingVertex(int oldIndex, int newIndex);
        bool canDelete { get; }
        void OnDeleted();
    }

    /// <summary>Internal operations of a vertex: its position and the vertices that it shares edges with.</summary>
    public abstract class LevelVertexInternal : LevelItemInternal, ILevelVertexInternal
    {
        [Authored]
        private protected IntVector2 _point;

        /// <summary>
        /// Start vertices of the edges that end here. Each entry needs an edge in the plan and a
        /// matching entry in the other vertex's following list.
        /// </summary>
        [Authored]
        private protected List<int> _leadingVertexIndices = [];

        [Authored]
        private protected List<int> _followingVertexIndices = [];

        internal ILevelVertexInternal inner => this;

        /// <summary>
        /// Depends on the position, so a move changes it. A hash set that must still find a moved
        /// vertex has to compare by reference.
        /// </summary>
        public override int GetHashCode() => _point.GetHashCode();

        long ILevelItemIdInternal.id => GetVertexId(_point);

        private protected override int GetIndex() => _levelGeometry.GetVertexIndex(inner.id);

        private protected override void SetIndex(int newIndex)
        {
            // GetIndex reads the plan's map, so the old index is taken before the last line
            // overwrites it. The edges are still found under ids made from the old index.
            int oldIndex = GetIndex();
            foreach (int following in _followingVertexIndices)
                if (_levelGeometry.GetEdge(oldIndex, following) is { } edge)
                {
                    edge.inner.vertexIndex0 = newIndex;
                    _levelGeometry.GetVertex(following)!.inner.ReplaceLeadingVertex(oldIndex, newIndex);
                }
            foreach (int leading in _leadingVertexIndices)
                if (_levelGeometry.GetEdge(leading, oldIndex) is { } edge)
                {
                    edge.inner.vertexIndex1 = newIndex;
                    _levelGeometry.GetVertex(leading)!.inner.ReplaceFollowingVertex(oldIndex, newIndex);
                }
            _levelGeometry.OnChangeVertexIndex(inner.id, newIndex);
        }

        void ILevelVertexInternal.AddFollowingVertex(int vertexIndex) => AddOnce(_followingVertexIndices, vertexIndex);

        void ILevelVertexInternal.RemoveFollowingVertex(int vertexIndex) => _followingVertexIndices.Remove(vertexIndex);

        void ILevelVertexInternal.AddLeadingVertex(int vertexIndex) => AddOnce(_leadingVertexIndices, vertexIndex);

        void ILevelVertexInternal.RemoveLeadingVertex(int vertexIndex) => _leadingVertexIndices.Remove(vertexIndex);

        void ILevelVertexInternal.ReplaceFollowingVertex(int oldIndex, int newIndex) =>
            Replace(_followingVertexIndices, oldIndex, newIndex);

        void ILevelVertexInternal.ReplaceLeadingVertex(int oldIndex, int newIndex) => Replace(_leadingVertexIndices, oldIndex, newIndex);

        /// <summary>
        /// Whether the vertex can be removed without changing the topology: it belongs to one loop or to the border of two sectors,
        /// and each loop keeps at least three edges.
        /// </summary>
        bool ILevelVertexInternal.canDelete
        {
            get
            {
                if (_leadingVertexIndices.Count != _followingVertexIndices.Count || _leadingVertexIndices.Count > 2)
                    return false;
                // With leading [2, 8] and following [8, 2], each incoming edge has one way on that
                // does not turn back. With following [3, 9] instead, 2 could go on to 3 or 9, so
                // the match is unclear and the vertex must stay.
                foreach (int leading in _leadingVertexIndices)
                    if (_followingVertexIndices.FindAll(following => following != leading).Count != 1)
                        return false;
                return GetBorderingSectors().TrueForAll(sector => sector.inner.CanDeleteVertex((LevelVertex)this));
            }
        }

        /// <summary>Connects the vertex's neighbours with each other. The vertex then has no edges.</summary>
        void ILevelVertexInternal.OnDeleted()
        {
            if (_leadingVertexIndices.Count != _followingVertexIndices.Count || _leadingVertexIndices.Count is 0 or > 2)
                return;
            int index = GetIndex();
            var dissolved = new List<long>();
            // Taken before any edge is deleted, as the sectors are found through the edges.
            var sectors = GetBorderingSectors();
            foreach (int leading in _leadingVertexIndices)
            {
                int other = _followingVertexIndices.FindIndex(following => following != leading);
                if (other < 0)
                {
                    Log.Info("Bad matching index");
                    return;
                }
                // For vertex 5 with leading [2, 8] and following [8, 2], the first pass joins 2-5
                // and 5-8 into 2-8, and the second joins 8-5 and 5-2 into 8-2.
                int following = _followingVertexIndices[other];
                long edgeId0 = GetEdgeId(leading, index),
                    edgeId1 = GetEdgeId(index, following);
                var sector = _levelGeometry.GetEdge(edgeId0)!.sector;
                var edge = _levelGeometry.AddEdge(leading, following, sector?.index ?? -1)!;
                dissolved.AddRange([edgeId0, edgeId1]);
                sector?.inner.OnDeleteVertex(edgeId0, edgeId1, edge.inner.id);
            }
            // Waits until the loop is done, since each pass reads the links and edges. It must not
            // remove vertices: DeleteVertices is still working through its list and takes this
            // vertex out itself.
            _levelGeometry.DeleteEdges(dissolved, removeVertices: false);
            // A wall needs the edges of both sides.
            foreach (var sector in sectors)
                sector.inner.RefreshSceneSector(refreshNeighbors: false, force: true);
        }

        /// <summary>The sectors of incoming edges, then those of outgoing edges, without duplicates.</summary>
        private protected List<LevelSector> GetBorderingSectors()
        {
            int index = GetIndex();
            var edgeIds = _leadingVertexIndices
                .Select(leading => GetEdgeId(leading, index))
                .Concat(_followingVertexIndices.Select(following => GetEdgeId(index, following)));
            return edgeIds.Select(id => _levelGeometry.GetEdge(id)?.sector).OfType<LevelSector>().Distinct().ToList();
        }

        /// <summary>
        /// Moves the vertex, unless there already is one at that point. Does not check whether loops then cross themselves.
        /// </summary>
        private protected void SetPoint(IntVector2 point)
        {
            if (point == _point)
                return;
            RegisterUndo("Move Vertex");
            // The old id is computed from _point, so the map has to change first.
            // GetBorderingSectors finds the index only after both are updated. If the target point
            // is taken, nothing moves.
            if (!_levelGeometry.OnChangeVertexId(inner.id, GetVertexId(point)))
                return;
            _point = point;
            foreach (var sector in GetBorderingSectors())
                sector.inner.OnChangeVertexPosition();
        }

        private static void AddOnce(List<int> indices, int vertexIndex)
        {
            // A repeated link would falsify the counts that canDelete compares.
            if (!indices.Contains(vertexIndex))
                indices.Add(vertexIndex);
        }

        private static void Replace(List<int> indices, int oldIndex, int newIndex)
        {
            int place = indices.IndexOf(oldIndex);
            if (place >= 0)
                indices[place] = newIndex;
        }
    }
}
