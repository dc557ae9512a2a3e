/*
 * Keeps a sector's outline and holes as loops of shared edges, and bakes them into a scene object
 * with a floor and walls. Create, Split and MergeSectors get polygons from Clipper and hand them
 * to PopulateShape, which rebuilds the loops and claims their edges by writing the sector's index
 * into them. The index and the geometry must therefore be set before any of these run.
 * RefreshSceneSector turns the loops into meshes, and SampleSceneSectorValues copies materials
 * back from the baked object.
 */
using Clipper2Lib;

namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ILevelSectorInternal : ILevelItemInternal
    {
        void OnDeserialized(int index);
        void UpdateEdgeId(long oldId, long newId);
        void Create(PolyPath64 node, LevelSector? copySector);
        void Split(List<PolyPath64> shapes, List<LevelSectorSplitInfo> splitSectors, Clipper64 clipper, CrossingSplitter crossings);
        bool MergeSectors(List<LevelSector> sectors);
        void OnMerged();
        bool CanDeleteVertex(LevelVertex vertex);
        void OnDeleted();
        void OnDeleteVertex(long deletedEdgeId0, long deletedEdgeId1, long newEdgeId);
        void OnChangeVertexPosition();
        void SplitEdge(LevelEdge edge, IntVector2 point);
        List<LevelEdge> GetEdges();
        void RefreshSceneSector(bool refreshNeighbors, bool force);
        void SampleSceneSectorValues();
    }

    /// <summary>Internal operations of a sector: its loops, its floor and its baked scene object.</summary>
    public abstract class LevelSectorInternal : LevelItemInternal, ILevelSectorInternal
    {
        /// <summary>
        /// Null while the sector has no loops; the holes are then left out of shapes too.
        /// </summary>
        [Authored]
        private protected LevelShape? _shape;

        [Authored]
        private protected List<LevelShape> _holes = [];

        [Authored]
        private protected SceneLevelSector? _sceneSector;

        /// <summary>
        /// In grid units; baking multiplies it by the world scale and negates it, as up is negative
        /// Z.
        /// </summary>
        [Authored]
        private protected int _floorHeight;

        /// <summary>Incremented by each bake, to detect outdated baked objects.</summary>
        [Authored]
        private protected byte _version;

        /// <summary>
        /// Null means the geometry's default floor material.
        /// </summary>
        [Authored]
        private protected Material? _floorMaterial;
        /// <summary>
        /// Not authored, so it has to be set again through OnDeserialized after loading.
        /// </summary>
        private protected int _index = -1;

        internal ILevelSectorInternal inner => this;

        /// <summary>
        /// Changes with the index, so a sector must not be renumbered while it is a key in a
        /// dictionary.
        /// </summary>
        public override int GetHashCode() => _index;

        private LevelSector self => (LevelSector)this;

        /// <summary>The outline, then the holes.</summary>
        private protected IEnumerable<LevelShape> shapes => _shape is null ? [] : _holes.Prepend(_shape);

        private protected override int GetIndex() => _index;

        private protected override void SetIndex(int newIndex)
        {
            _index = newIndex;
            // Edges and the baked object hold copies of the index, which would otherwise point to
            // another sector.
            foreach (var shape in shapes)
                shape.inner.UpdateSectorIndex(newIndex);
            if (_sceneSector != null)
                _sceneSector.inner.index = newIndex;
        }

        private protected override void SetLevelGeometry(LevelGeometry levelGeometry)
        {
            base.SetLevelGeometry(levelGeometry);
            // The loops have their own reference to the geometry, which must follow the sector's.
            foreach (var shape in shapes)
                shape.inner.levelGeometry = levelGeometry;
        }

        void ILevelSectorInternal.OnDeserialized(int index) => _index = index;

        void ILevelSectorInternal.UpdateEdgeId(long oldId, long newId)
        {
            foreach (var shape in shapes)
                shape.inner.UpdateEdgeId(oldId, newId);
        }

        // ---- loops from polygons ----

        void ILevelSectorInternal.Create(PolyPath64 node, LevelSector? copySector)
        {
            // Has to come first, because the search for a neighbour walks the new loops.
            PopulateShape(node);
            copySector ??= FindClosestNeighbor();
            // With neither a given sector nor a neighbour, the floor stays at height 0 with the
            // default material.
            if (copySector is not null)
            {
                _floorHeight = copySector._floorHeight;
                _floorMaterial = copySector._floorMaterial;
            }
            CreateSceneSector();
        }

        /// <summary>The neighbour that shares the most edges; the first one if several do.</summary>
        private LevelSector? FindClosestNeighbor()
        {
            var sharedEdges = new Dictionary<LevelSector, int>();
            foreach (var shape in shapes)
                shape.AddNeighboringSectorsToDictionary(sharedEdges);
            // MaxBy returns null for an empty list of sectors, which Create accepts.
            return GetNeighboringSectors().MaxBy(neighbor => sharedEdges[neighbor]);
        }

        /// <summary>
        /// Cuts the sector along the polygons. It keeps the part outside them, or else the first piece inside. The other pieces are
        /// added to splitSectors. The sector's area is subtracted from the polygons.
        /// </summary>
        void ILevelSectorInternal.Split(
            List<PolyPath64> shapes,
            List<LevelSectorSplitInfo> splitSectors,
            Clipper64 clipper,
            CrossingSplitter crossings
        )
        {
            // Evaluated at once, because PopulateShape replaces the loops below while the last
            // clipping still needs the old area.
            var own = this.shapes.Select(GetIntPointsFromShape).Select(crossings.Refine).ToList();
            var cut = shapes.SelectMany(static node => node.GetContours()).ToList();
            // Pieces that have been cut out of sectors so far, including those of earlier calls
            // with the same list.
            var pieces = splitSectors.SelectMany(static info => info.node.GetContours()).ToList();
            // Nothing is left to cut, and equal counts show that refining added no corner: a
            // square still has 4 points for its 4 edges. With a fifth point the loops are rebuilt
            // below instead.
            if (shapes.Count == 0 && own.Sum(static contour => contour.Count) == inner.GetEdges().Count)
            {
                pieces.ForEach(SplitEdgesWithPointList); // other sectors have used up the polygons
                return;
            }

            List<Path64> corners = [.. own, .. cut, .. pieces],
                cornersOfRest = [.. own, .. cut];
            // The outside parts are listed before the inside ones, so the first part is an outside
            // one if there is any. A small polygon in the middle leaves a ring, which the sector
            // keeps, and the middle becomes a new piece. A sector that is fully covered has no
            // outside part and keeps the inside one.
            var parts = clipper.GetPolygons(ClipType.Difference, own, cut, corners);
            parts.AddRange(clipper.GetPolygons(ClipType.Intersection, own, cut, corners));
            PopulateShape(parts.FirstOrDefault());
            foreach (var part in parts.Skip(1))
                splitSectors.Add(new(part, self));

            // The caller's list is changed in place, so the next sector is only cut by the area
            // that no sector has used yet.
            var rest = clipper.GetPolygons(ClipType.Difference, cut, own, cornersOfRest);
            shapes.Clear();
            shapes.AddRange(rest);
        }

        /// <summary>Merges the sectors into this one. Returns false and changes nothing unless they are all connected.</summary>
        bool ILevelSectorInternal.MergeSectors(List<LevelSector> sectors)
        {
            // Includes the holes, so that a merged sector lying in a hole of this one fills it.
            var contours = sectors.Prepend(self).SelectMany(static sector => sector.shapes).Select(GetIntPointsFromShape).ToList();
            var polygons = CreateClipper().GetPolygons(ClipType.Union, contours, [], contours);
            // Two sectors that lie apart give two polygons. The test comes before PopulateShape,
            // so a refusal leaves the loops as they were.
            if (polygons.Count != 1)
                return false;
            PopulateShape(polygons[0]);
            return true;
        }

        /// <summary>
        /// Unlike OnDeleted this leaves the edges alone, because the merged sector's loops may have
        /// taken them over.
        /// </summary>
        void ILevelSectorInternal.OnMerged() => SceneObject.Destroy(_sceneSector.OrNull()?.sceneObject);

        /// <summary>
        /// Rebuilds the loops from a polygon with holes. Existing edges are reused; new ones inherit the wall material. Null means
        /// that the sector was thinner than the grid, and leaves it without loops.
        /// </summary>
        private protected void PopulateShape(PolyPath64? node)
        {
            // Must be read before the loops are replaced, since GetEdges walks them.
            var oldEdges = inner.GetEdges();
            _holes.Clear();
            _shape = node is null ? null : CreateShapeFromPoints(node.Polygon!);
            // For a null node the comparison is false, so no hole is added.
            for (int i = 0; i < node?.Count; i++)
                AddHole(node[i].Polygon!);

            var newEdges = new HashSet<LevelEdge>(ReferenceEqualityComparer.Instance);
            foreach (var shape in shapes)
                AddShapeEdgesToHashSet(shape, newEdges);
            // Edges of another sector were taken over by a neighbour that was rebuilt earlier.
            oldEdges.RemoveAll(edge => newEdges.Contains(edge) || edge.inner.sectorIndex != _index);
            // If an edge from (0,0) to (10,0) is now split at (4,0), it is not among the new
            // edges, and both halves take its material. This has to happen before the old edges
            // are deleted.
            foreach (var edge in oldEdges)
            foreach (var shape in shapes)
                SampleShapeEdgesFromDeletedEdges(shape, edge);
            _levelGeometry.DeleteEdges(oldEdges.ConvertAll(static edge => edge.inner.id), removeVertices: false);
        }

        private LevelShape CreateShapeFromPoints(Path64 contour)
        {
            var edgeIds = new List<long>(contour.Count);
            // Starting from the last point closes the loop: the points A, B, C, D give the edges
            // DA, AB, BC, CD. The contour must not be empty.
            var previous = _levelGeometry.AddVertex(new(contour[^1]));
            foreach (var point in contour)
            {
                var current = _levelGeometry.AddVertex(new(point));
                var edge = _levelGeometry.AddEdge(previous, current)!;
                // Claims the edge, even if it belonged to another sector. That sector recognises
                // the loss by this index when it is rebuilt, and then does not delete the edge.
                edge.inner.sectorIndex = _index;
                edgeIds.Add(edge.inner.id);
                previous = current;
            }
            var shape = new LevelShape();
            shape.inner.levelGeometry = _levelGeometry;
            shape.inner.Create(edgeIds);
            return shape;
        }

        private void AddHole(Path64 contour) => _holes.Add(CreateShapeFromPoints(contour));

        private protected void DeleteHole(int index)
        {
            // Called while the hole is still in the list; the removal then moves later holes down
            // by one index.
            _holes[index].inner.OnDeleted();
            _holes.RemoveAt(index);
        }

        private static void SampleShapeEdgesFromDeletedEdges(LevelShape shape, LevelEdge sourceEdge)
        {
            // An edge without its own material has nothing to pass on.
            if (sourceEdge.inner.wallMaterial is not { } material)
                return;
            var source = sourceEdge.line;
            // Only empty materials are filled, so the first matching old edge wins. One end on the
            // old line is enough, which covers pieces that were shortened; the parallel test
            // rejects edges that merely meet the old one in a corner.
            for (int i = 0; i < shape.edges; i++)
            {
                var edge = shape[i]!;
                var line = edge.line;
                if (
                    edge.inner.wallMaterial is null
                    && line.Parallel(source)
                    && (source.PointIsOnLine(line.point0) || source.PointIsOnLine(line.point1))
                )
                    edge.inner.wallMaterial = material;
            }
        }

        // ---- contours and lists of the loops ----

        private static Path64 GetIntPointsFromShape(LevelShape shape) =>
            new(GetGridPointsFromShape(shape).Select(static point => (Point64)point));

        private static List<IntVector2> GetGridPointsFromShape(LevelShape shape)
        {
            var points = new List<IntVector2>(shape.edges);
            // The start of each edge is enough, as its end is the start of the next one. The first
            // point is not repeated at the end.
            for (int i = 0; i < shape.edges; i++)
                points.Add(shape[i]!.vertex0!.point);
            return points;
        }

        /// <summary>Appends the outline, then the holes.</summary>
        public void AddShapeIntPointsToList(List<Path64> contours) => contours.AddRange(shapes.Select(GetIntPointsFromShape));

        private static void AddShapeEdgesToList(LevelShape shape, List<LevelEdge> edges)
        {
            for (int i = 0; i < shape.edges; i++)
                edges.Add(shape[i]!);
        }

        private static void AddShapeEdgesToHashSet(LevelShape shape, HashSet<LevelEdge> edges)
        {
            for (int i = 0; i < shape.edges; i++)
                edges.Add(shape[i]!);
        }

        /// <summary>
        /// Returns a new list that the caller may change, as PopulateShape does. The order, outline
        /// before holes, also decides the order of the baked walls.
        /// </summary>
        List<LevelEdge> ILevelSectorInternal.GetEdges()
        {
            var edges = new List<LevelEdge>();
            foreach (var shape in shapes)
                AddShapeEdgesToList(shape, edges);
            return edges;
        }

        private List<LevelSector> GetNeighboringSectors()
        {
            var neighbors = new List<LevelSector>();
            // Holes are asked too, so a sector that fills a hole counts as a neighbour.
            foreach (var shape in shapes)
                shape.AddNeighboringSectorsToList(neighbors);
            return neighbors;
        }

        /// <summary>Whether a closed clockwise polygon overlaps the sector.</summary>
        private protected bool OverlapsShape(IntVector2[] points) =>
            !_holes.Exists(hole => hole.ContainsShape(points)) && _shape!.OverlapsShape(points);

        // ---- single corners and edges ----

        private void SplitEdgesWithPointList(Path64 contour)
        {
            foreach (var shape in shapes)
                shape.inner.SplitWithPointList(contour);
        }

        void ILevelSectorInternal.SplitEdge(LevelEdge edge, IntVector2 point)
        {
            // The sector does not record which loop contains the edge, so the call goes to all of
            // them.
            foreach (var shape in shapes)
                shape.inner.SplitEdge(edge, point);
        }

        /// <summary>
        /// One loop that objects is enough to refuse. A sector without loops does not object.
        /// </summary>
        bool ILevelSectorInternal.CanDeleteVertex(LevelVertex vertex) => shapes.All(shape => shape.inner.CanDeleteVertex(vertex));

        /// <summary>
        /// The two edges that met in the vertex are replaced by one: a to v and v to b become a to
        /// b.
        /// </summary>
        void ILevelSectorInternal.OnDeleteVertex(long deletedEdgeId0, long deletedEdgeId1, long newEdgeId)
        {
            foreach (var shape in shapes)
                shape.inner.OnDeleteVertex(deletedEdgeId0, deletedEdgeId1, newEdgeId);
        }

        /// <summary>
        /// Forced, because moving a corner does not change the version and the bake would be
        /// skipped as up to date.
        /// </summary>
        void ILevelSectorInternal.OnChangeVertexPosition() => inner.RefreshSceneSector(refreshNeighbors: false, force: true);

        void ILevelSectorInternal.OnDeleted()
        {
            foreach (var shape in shapes)
                shape.inner.OnDeleted();
            SceneObject.Destroy(_sceneSector.OrNull()?.sceneObject);
        }

        // ---- the baked object ----

        private void CreateSceneSector()
        {
            // The object is still empty; RefreshSceneSector gives it its floor and walls.
            _sceneSector = new SceneObject("Sector_" + _index).AddComponent<SceneLevelSector>();
            _sceneSector.inner.index = _index;
        }

        /// <summary>Rebuilds the baked scene object if it is outdated or if forced.</summary>
        void ILevelSectorInternal.RefreshSceneSector(bool refreshNeighbors, bool force)
        {
            if (_sceneSector == null)
                CreateSceneSector();
            var baked = _sceneSector!.inner;
            // Only equality counts, so the wrap of the byte from 255 to 0 is still seen as a
            // change.
            if (!force && baked.version == _version)
                return;

            // The sector must have an outline here; one that PopulateShape left without loops
            // cannot be baked.
            var outline = GetGridPointsFromShape(_shape!);
            var holes = _holes.ConvertAll(GetGridPointsFromShape);
            // Joins the holes to the outline, because the triangulator takes a single ring. Holes
            // still in the list afterwards could not be joined.
            IntPolygon2D.AddHolesToPoints(outline, holes);
            // A ring of n points needs n - 2 triangles: 6 points give 4 triangles, or 12 indices.
            // Any other number is logged as a gap, but the bake goes on.
            var floorMesh = Triangulator.CreateMesh(outline, out var center);
            if (holes.Count > 0 || floorMesh.triangles[0].Length != 3 * (outline.Count - 2))
                Log.Error("Floor Has Gaps In Sector: " + _index + " near " + center);
            // Replaces only the height; X and Y remain the middle that the triangulator returned.
            center.Z = -_floorHeight * IntVector2.worldScale;

            var walls = new List<SceneLevelSectorComponentWallConfiguration>();
            // An edge adds a wall only if the floor behind it is higher, so the wall belongs to
            // the lower of the two sectors.
            foreach (var edge in inner.GetEdges())
                edge.AddWallConfigurationToList(walls);

            // The baked copy gets this number only at the end. If a step in between throws, the
            // two differ and the next refresh bakes again.
            _version++;
            baked.index = _index;
            baked.SetFloor(floorMesh, center, Layers.floor);
            _sceneSector.SetFloorMaterial(_floorMaterial ?? _levelGeometry.defaultFloorMaterial, overwrite: false);
            baked.SetWalls(walls);
            baked.version = _version;
            if (!refreshNeighbors)
                return;
            // A changed floor height can add or remove walls in the neighbours. They are forced
            // because their own version is unchanged, and they do not refresh their neighbours in
            // turn, which ends the recursion after one step.
            foreach (var neighbor in GetNeighboringSectors())
                neighbor.inner.RefreshSceneSector(refreshNeighbors: false, force: true);
        }

        /// <summary>
        /// Copies the materials that were set on the baked object. Its walls are in the order of the edges that have one.
        /// </summary>
        void ILevelSectorInternal.SampleSceneSectorValues()
        {
            if (_sceneSector == null)
                return;
            _floorMaterial = _sceneSector.GetFloorMaterial();
            // Counts walls, not edges: if only the second and fourth edge have one, they read
            // walls 0 and 1. Whether an edge has a wall is worked out from the current heights, so
            // these and the loops must still match the last bake.
            int wall = 0;
            foreach (var edge in inner.GetEdges())
                wall = edge.SampleWallMaterialFromList(_sceneSector, wall);
        }
    }

    /// <summary>A piece cut out of a sector. It becomes a new sector with the same floor.</summary>
    internal sealed class LevelSectorSplitInfo(PolyPath64 node, LevelSector sector)
    {
        /// <summary>
        /// Its contours also show later sectors in the same split where new corners lie on their
        /// borders.
        /// </summary>
        public readonly PolyPath64 node = node;
        /// <summary>
        /// The sector the piece was cut from, which supplies the floor's height and material.
        /// </summary>
        public readonly LevelSector sector = sector;
    }
}
