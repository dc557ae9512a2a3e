/*
 * Keeps a closed loop of directed edges consistent while the plan around it changes. The loop
 * stores edge ids and looks each edge up in the plan when needed, so an id whose edge is gone
 * yields null. Splitting an edge deletes it, adds a corner and two edges to the plan, and puts the
 * new ids in the old place. When a corner is removed, the vertex changes the plan's edges and this
 * code only adapts the id list. The order of the ids has to survive both.
 */
using Clipper2Lib;

namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ILevelShapeInternal
    {
        LevelGeometry levelGeometry { get; set; }
        void Create(List<long> edgeIds);
        void UpdateEdgeId(long oldId, long newId);
        void OnDeleted();
        void DeleteEdges();
        bool CanDeleteVertex(LevelVertex vertex);
        void OnDeleteVertex(long deletedEdgeId0, long deletedEdgeId1, long newEdgeId);
        void UpdateSectorIndex(int newIndex);
        void SplitWithPointList(Path64 contour);
        void SplitEdge(LevelEdge edge, IntVector2 point);
    }

    /// <summary>Internal operations of a closed loop of edges, stored as edge ids in order.</summary>
    public abstract class LevelShapeInternal : ILevelShapeInternal
    {
        [Authored]
        private protected List<long> _edgeIds = [];
        private protected LevelGeometry _levelGeometry = null!;

        internal ILevelShapeInternal inner => this;

        LevelGeometry ILevelShapeInternal.levelGeometry
        {
            get => _levelGeometry;
            set => _levelGeometry = value;
        }

        /// <summary>
        /// Keeps the passed list itself, not a copy, so the caller must not go on changing it.
        /// </summary>
        void ILevelShapeInternal.Create(List<long> edgeIds) => _edgeIds = edgeIds;

        void ILevelShapeInternal.UpdateEdgeId(long oldId, long newId)
        {
            // An edge id contains both vertex indices, so renumbering a vertex changes it. The new
            // id takes the old place to keep the loop in order.
            int position = _edgeIds.IndexOf(oldId);
            if (position >= 0)
                _edgeIds[position] = newId;
        }

        void ILevelShapeInternal.OnDeleted() => _levelGeometry.DeleteEdges(_edgeIds, removeVertices: true);

        void ILevelShapeInternal.DeleteEdges() => _levelGeometry.DeleteEdges(_edgeIds, removeVertices: false);

        /// <summary>A triangle cannot lose a corner.</summary>
        bool ILevelShapeInternal.CanDeleteVertex(LevelVertex vertex) =>
            _edgeIds.Count > 3 || !_edgeIds.Exists(id => ReferenceEquals(_levelGeometry.GetEdge(id)?.vertex0, vertex));

        void ILevelShapeInternal.OnDeleteVertex(long deletedEdgeId0, long deletedEdgeId1, long newEdgeId)
        {
            int position0 = _edgeIds.IndexOf(deletedEdgeId0),
                position1 = _edgeIds.IndexOf(deletedEdgeId1);
            if (position0 < 0 || position1 < 0)
            {
                Log.Info(position0 < 0 ? "Couldn't find edge id 0" : "Couldn't find edge id 1");
                return;
            }
            // Replacing comes before removing, because the second edge can stand first in the
            // list. Removing the corner between the last and first edge of [A, B, C, D] gives
            // positions 3 and 0: D becomes N, then A goes, which leaves [B, C, N].
            _edgeIds[position0] = newEdgeId;
            _edgeIds.RemoveAt(position1);
        }

        void ILevelShapeInternal.UpdateSectorIndex(int newIndex)
        {
            foreach (long id in _edgeIds)
            {
                if (_levelGeometry.GetEdge(id) is not { } edge)
                    return;
                edge.inner.sectorIndex = newIndex;
            }
        }

        /// <summary>Inserts corners at all given points that lie on the loop.</summary>
        void ILevelShapeInternal.SplitWithPointList(Path64 contour)
        {
            foreach (var clippingPoint in contour)
            {
                var point = new IntVector2(clippingPoint);
                for (int i = 0; i < _edgeIds.Count; i++)
                {
                    if (_levelGeometry.GetEdge(_edgeIds[i]) is not { } edge)
                        continue;
                    var line = edge.line;
                    if (point == line.point0 || point == line.point1 || !line.PointIsOnLine(point))
                        continue;
                    SplitEdgeWithPoint(point, edge, i);
                    break;
                }
            }
        }

        void ILevelShapeInternal.SplitEdge(LevelEdge edge, IntVector2 point)
        {
            int position = _edgeIds.IndexOf(edge.inner.id);
            if (position >= 0)
                SplitEdgeWithPoint(point, edge, position);
        }

        /// <summary>
        /// The point must differ from both ends of the edge, since AddEdge returns null for an edge
        /// of zero length.
        /// </summary>
        private void SplitEdgeWithPoint(IntVector2 point, LevelEdge edge, int position)
        {
            LevelVertex start = edge.vertex0!,
                end = edge.vertex1!;
            var sectorIndex = edge.inner.sectorIndex;
            var wallMaterial = edge.inner.wallMaterial;
            _levelGeometry.DeleteEdge(edge);
            var corner = _levelGeometry.AddVertex(point);
            LevelEdge first = _levelGeometry.AddEdge(start, corner, sectorIndex)!,
                second = _levelGeometry.AddEdge(corner, end, sectorIndex)!;
            first.inner.wallMaterial = second.inner.wallMaterial = wallMaterial;
            // Splitting B in [A, B, C] at position 1: the insert gives [A, first, B, C], then
            // position 2 is overwritten, which gives [A, first, second, C].
            _edgeIds.Insert(position, first.inner.id);
            _edgeIds[position + 1] = second.inner.id;
        }
    }
}
