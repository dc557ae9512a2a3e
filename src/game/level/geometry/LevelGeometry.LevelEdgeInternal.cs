/*
 * Stores a directed edge as two vertex indices and a sector index, and keeps the structures that
 * refer to it in step. The edge's id is computed from the vertex indices, so writing either one
 * through the interface goes through Renumber, which updates the id map and the sector's loops as
 * well. OnCreated sets the fields directly and informs nobody.
 */
namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ILevelEdgeInternal : ILevelItemInternal, ILevelItemIdInternal
    {
        int vertexIndex0 { get; set; }
        int vertexIndex1 { get; set; }
        int sectorIndex { get; set; }
        Material? wallMaterial { get; set; }
        void OnCreated(int vertexIndex0, int vertexIndex1, int sectorIndex);
        void OnDeleted();
        void SectorSplit(IntVector2 point);
    }

    /// <summary>Internal operations of an edge: its vertices, its sector and the material of its wall.</summary>
    public abstract class LevelEdgeInternal : LevelItemInternal, ILevelEdgeInternal
    {
        [Authored]
        private protected int _vertexIndex0;

        [Authored]
        private protected int _vertexIndex1;

        /// <summary>
        /// Stays -1 until a sector claims the edge.
        /// </summary>
        [Authored]
        private protected int _sectorIndex = -1;

        /// <summary>
        /// Null lets the wall fall back to the reverse edge's material, then to the default one.
        /// </summary>
        [Authored]
        private protected Material? _wallMaterial;

        internal ILevelEdgeInternal inner => this;

        /// <summary>
        /// Equal for an edge and its reverse (3 ^ 5 = 5 ^ 3 = 6). Renumbering changes it, so an
        /// edge must not be renumbered while it is a key in a collection that uses this hash.
        /// </summary>
        public override int GetHashCode() => _vertexIndex0 ^ _vertexIndex1;

        long ILevelItemIdInternal.id => GetEdgeId(_vertexIndex0, _vertexIndex1);
        int ILevelEdgeInternal.vertexIndex0
        {
            get => _vertexIndex0;
            set => Renumber(ref _vertexIndex0, value, GetEdgeId(value, _vertexIndex1));
        }
        int ILevelEdgeInternal.vertexIndex1
        {
            get => _vertexIndex1;
            set => Renumber(ref _vertexIndex1, value, GetEdgeId(_vertexIndex0, value));
        }
        int ILevelEdgeInternal.sectorIndex
        {
            get => _sectorIndex;
            set => _sectorIndex = value;
        }
        Material? ILevelEdgeInternal.wallMaterial
        {
            get => _wallMaterial;
            set => _wallMaterial = value;
        }

        /// <summary>
        /// The index is not stored here but looked up by id.
        /// </summary>
        private protected override int GetIndex() => _levelGeometry.GetEdgeIndex(inner.id);

        private protected override void SetIndex(int newIndex) => _levelGeometry.OnChangeEdgeIndex(inner.id, newIndex);

        void ILevelEdgeInternal.OnCreated(int vertexIndex0, int vertexIndex1, int sectorIndex)
        {
            _vertexIndex0 = vertexIndex0;
            _vertexIndex1 = vertexIndex1;
            _sectorIndex = sectorIndex;
        }

        void ILevelEdgeInternal.OnDeleted()
        {
            // Unlinks the edge at both ends; the sector's loops are not touched here.
            _levelGeometry.GetVertex(_vertexIndex0)?.inner.RemoveFollowingVertex(_vertexIndex1);
            _levelGeometry.GetVertex(_vertexIndex1)?.inner.RemoveLeadingVertex(_vertexIndex0);
        }

        /// <summary>
        /// Goes through the sector, because its loops refer to the edge. The reverse edge needs a
        /// call of its own.
        /// </summary>
        void ILevelEdgeInternal.SectorSplit(IntVector2 point) =>
            _levelGeometry.GetSector(_sectorIndex)?.inner.SplitEdge((LevelEdge)this, point);

        /// <summary>Updates the loops and the id map when one of the edge's vertices gets a new index.</summary>
        private void Renumber(ref int vertexIndex, int newIndex, long newId)
        {
            if (vertexIndex == newIndex)
                return;
            // Must be read before the field changes, since the id is computed from it.
            long oldId = inner.id;
            _levelGeometry.OnChangeEdgeId(oldId, newId);
            _levelGeometry.GetSector(_sectorIndex)?.inner.UpdateEdgeId(oldId, newId);
            vertexIndex = newIndex;
        }
    }
}
