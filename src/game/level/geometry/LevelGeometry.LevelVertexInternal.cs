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

    /// <summary>A corner of the plan: where it stands, and the vertices that edges join it with.</summary>
    public abstract class LevelVertexInternal : LevelItemInternal, ILevelVertexInternal
    {
        [Authored]
        private protected IntVector2 _point;

        [Authored]
        private protected List<int> _leadingVertexIndices = [];

        [Authored]
        private protected List<int> _followingVertexIndices = [];

        internal ILevelVertexInternal inner => this;

        public override int GetHashCode() => _point.GetHashCode();

        long ILevelItemIdInternal.id => GetVertexId(_point);

        private protected override int GetIndex() => _levelGeometry.GetVertexIndex(inner.id);

        private protected override void SetIndex(int newIndex)
        {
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
        /// Whether nothing but a bend is lost with the vertex: it is a plain point of one loop or of the border
        /// between two sectors, and every loop through it keeps three edges.
        /// </summary>
        bool ILevelVertexInternal.canDelete
        {
            get
            {
                if (_leadingVertexIndices.Count != _followingVertexIndices.Count || _leadingVertexIndices.Count > 2)
                    return false;
                foreach (int leading in _leadingVertexIndices)
                    if (_followingVertexIndices.FindAll(following => following != leading).Count != 1)
                        return false;
                return GetBorderingSectors().TrueForAll(sector => sector.inner.CanDeleteVertex((LevelVertex)this));
            }
        }

        /// <summary>Joins the neighbours on both sides of the vertex, which then stands alone.</summary>
        void ILevelVertexInternal.OnDeleted()
        {
            if (_leadingVertexIndices.Count != _followingVertexIndices.Count || _leadingVertexIndices.Count is 0 or > 2)
                return;
            int index = GetIndex();
            var dissolved = new List<long>();
            foreach (int leading in _leadingVertexIndices)
            {
                int other = _followingVertexIndices.FindIndex(following => following != leading);
                if (other < 0)
                {
                    Log.Info("Bad matching index");
                    return;
                }
                int following = _followingVertexIndices[other];
                long edgeId0 = GetEdgeId(leading, index),
                    edgeId1 = GetEdgeId(index, following);
                var sector = _levelGeometry.GetEdge(edgeId0)!.sector;
                var edge = _levelGeometry.AddEdge(leading, following, sector?.index ?? -1)!;
                dissolved.AddRange([edgeId0, edgeId1]);
                sector?.inner.OnDeleteVertex(edgeId0, edgeId1, edge.inner.id);
            }
            _levelGeometry.DeleteEdges(dissolved, removeVertices: false);
        }

        /// <summary>The sectors of the edges that end here, then of those that begin here, each once.</summary>
        private protected List<LevelSector> GetBorderingSectors()
        {
            int index = GetIndex();
            var edgeIds = _leadingVertexIndices
                .Select(leading => GetEdgeId(leading, index))
                .Concat(_followingVertexIndices.Select(following => GetEdgeId(index, following)));
            return edgeIds.Select(id => _levelGeometry.GetEdge(id)?.sector).OfType<LevelSector>().Distinct().ToList();
        }

        /// <summary>Moves the vertex, unless another one stands there. Nothing keeps loops from crossing themselves.</summary>
        private protected void SetPoint(IntVector2 point)
        {
            if (point == _point)
                return;
            RegisterUndo("Move Vertex");
            if (!_levelGeometry.OnChangeVertexId(inner.id, GetVertexId(point)))
                return;
            _point = point;
            foreach (var sector in GetBorderingSectors())
                sector.inner.OnChangeVertexPosition();
        }

        private static void AddOnce(List<int> indices, int vertexIndex)
        {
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
