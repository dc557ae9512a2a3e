/*
 * Finds active colliders by area and layer. Add gives each a slot, which indexes both its entry
 * and its reference. A move only queues the collider through Await; PlaceAwaiting later reads its
 * bounds and lists it in its new cells, called by Triggers.Run or by a Search whose mask includes
 * a waiting layer. Placing and unlisting also note the changed layers per cell, from which
 * triggers at rest learn whether to search again. All state is static, and searches stamp the
 * shared entries, so a collider counts as seen only for the latest search that returned it.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// The broad phase: a spatial hash grid of the active colliders. Each cell lists those whose bounding boxes overlap it; cells
/// repeat, so the world is unbounded. Colliders that cover many cells are in a separate list that every search reads.
/// </summary>
internal static class ColliderGrid
{
    private const float cellSize = 4;
    /// <summary>
    /// Must be a power of two, because GetIndex wraps by masking. Cells repeat after 64 * 4 = 256
    /// units.
    /// </summary>
    private const int width = 64;
    /// <summary>
    /// A box over 4 by 4 cells is listed in each of them, one over 5 by 4 in the large list. As the
    /// limit is below the width, no box is listed twice in one cell.
    /// </summary>
    private const int mostCells = 16;
    /// <summary>
    /// The number of ordinary cells, and so the index of the extra one at the end that lists the
    /// large colliders.
    /// </summary>
    private const int large = width * width;

    private struct Entry
    {
        public Vector2 min;
        public Vector2 max;
        public int layerBit;
        /// <summary>
        /// Number of the last search that returned it, so that a collider listed in several cells
        /// comes up once.
        /// </summary>
        public uint lastSearch;
        public Cells cells;
    }

    private readonly record struct Listing(int slot, int layerBit);

    /// <summary>Has the layer mask of its colliders, so that most searches skip it at once.</summary>
    private struct Cell
    {
        public Listing[]? listings;
        public int count;
        public int layers;
    }

    /// <summary>The range of cells that a box overlaps, both ends included.</summary>
    internal readonly record struct Cells(short left, short bottom, short right, short top)
    {
        /// <summary>
        /// The ends are reversed, so loops over it do nothing, and areMany is false because it
        /// counts 0 * 0 cells.
        /// </summary>
        public static readonly Cells none = new(0, 0, -1, -1);

        /// <summary>
        /// Counts in long, since the full range of short on both axes makes 2^32 cells.
        /// </summary>
        public bool areMany => (right - left + 1L) * (top - bottom + 1L) > mostCells;
    }

    private static readonly Cell[] _cells = new Cell[large + 1];
    private static readonly Stack<int> _freeSlots = new();
    private static readonly Stack<Listing[]> _spareLists = new(); // a pool of lists from emptied cells, so that moving allocates nothing
    private static readonly List<Collider> _awaiting = [];

    // Which layers have changed in each cell since the triggers last looked.
    private static readonly int[] _changes = new int[large];
    private static int _changesEverywhere;

    /// <summary>
    /// Indexed by slot, like the colliders. A search tests these copies of bounds and layer and
    /// touches the collider only on a match.
    /// </summary>
    private static Entry[] _entries = new Entry[256];
    private static Collider?[] _colliders = new Collider?[256];
    private static int _slotCount;
    private static int _awaitingLayers;
    private static uint _searches;

    public static void Add(Collider collider)
    {
        if (!_freeSlots.TryPop(out int slot))
            slot = _slotCount++;
        if (slot == _entries.Length)
        {
            Array.Resize(ref _entries, slot * 2);
            Array.Resize(ref _colliders, slot * 2);
        }
        _colliders[slot] = collider;
        // A reused slot still has the cells of its former collider, which SetLayer would try to
        // unlist again.
        _entries[slot] = new() { cells = Cells.none };
        collider.slot = slot;
        SetLayer(collider);
    }

    /// <summary>
    /// Unlists while the slot is still known. The collider may remain in the waiting list, where
    /// PlaceAwaiting skips it unless it has a slot again by then.
    /// </summary>
    public static void Remove(Collider collider)
    {
        Unlist(collider.slot);
        _colliders[collider.slot] = null;
        _freeSlots.Push(collider.slot);
        collider.slot = -1;
    }

    /// <summary>
    /// Unlisting first notes the change under the old layer. The emptied cells make the next Place
    /// list the collider anew, even if its box has not moved.
    /// </summary>
    public static void SetLayer(Collider collider)
    {
        Unlist(collider.slot);
        _entries[collider.slot] = new() { cells = Cells.none, layerBit = 1 << collider.sceneObject.layer };
        Await(collider);
    }

    /// <summary>Defers the update until a search of its layer, so a tank that only looks for walls can move often.</summary>
    public static void Await(Collider collider)
    {
        // Comes before the early return, because a collider that already waits may have changed
        // its layer.
        _awaitingLayers |= 1 << collider.sceneObject.layer;
        if (collider.awaitsGrid)
            return;
        collider.awaitsGrid = true;
        _awaiting.Add(collider);
    }

    public static void PlaceAwaiting()
    {
        foreach (var collider in _awaiting)
        {
            collider.awaitsGrid = false;
            if (collider.slot >= 0)
                Place(collider);
        }
        _awaiting.Clear();
        _awaitingLayers = 0;
    }

    private static void Place(Collider collider)
    {
        ref var entry = ref _entries[collider.slot];
        (entry.min, entry.max) = collider.bounds;
        var cells = GetCells(entry.min, entry.max);
        // Noted even if the cells stay the same, since a small move can begin or end a contact.
        // Unlist notes the cells that it leaves.
        NoteChange(cells, entry.layerBit);
        if (collider.isTrigger)
            Triggers.OnMoved(collider);
        if (cells == entry.cells)
            return;
        Unlist(collider.slot);
        entry.cells = cells;
        var listing = new Listing(collider.slot, entry.layerBit);
        if (cells.areMany)
            AddTo(ref _cells[large], listing);
        else
            for (int y = cells.bottom; y <= cells.top; y++)
            for (int x = cells.left; x <= cells.right; x++)
                AddTo(ref CellAt(x, y), listing);
    }

    private static void Unlist(int slot)
    {
        var cells = _entries[slot].cells;
        NoteChange(cells, _entries[slot].layerBit);
        if (cells.areMany)
            RemoveFrom(ref _cells[large], slot);
        else
            for (int y = cells.bottom; y <= cells.top; y++)
            for (int x = cells.left; x <= cells.right; x++)
                RemoveFrom(ref CellAt(x, y), slot);
    }

    // Changes, for triggers at rest.

    /// <summary>Whether a collider of these layers has moved, come or gone in some cells since <see cref="ForgetChanges"/>.</summary>
    public static bool HaveChanged(Cells cells, int mask)
    {
        if ((_changesEverywhere & mask) != 0)
            return true;
        // Distant cells share an index, so a change 256 units away can also count here; that costs
        // a trigger only a needless search.
        for (int y = cells.bottom; y <= cells.top; y++)
        for (int x = cells.left; x <= cells.right; x++)
            if ((ChangesAt(x, y) & mask) != 0)
                return true;
        return false;
    }

    /// <summary>
    /// Triggers.Run calls this after its own searches, so changes placed by earlier searches in the
    /// frame are kept until then.
    /// </summary>
    public static void ForgetChanges()
    {
        Array.Clear(_changes);
        _changesEverywhere = 0;
    }

    private static void NoteChange(Cells cells, int layerBit)
    {
        if (cells.areMany)
        {
            _changesEverywhere |= layerBit;
            return;
        }
        for (int y = cells.bottom; y <= cells.top; y++)
        for (int x = cells.left; x <= cells.right; x++)
            ChangesAt(x, y) |= layerBit;
    }

    private static ref int ChangesAt(int x, int y) => ref _changes[GetIndex(x, y)];

    private static void AddTo(ref Cell cell, Listing listing)
    {
        cell.listings ??= _spareLists.TryPop(out var spare) ? spare : new Listing[4];
        if (cell.count == cell.listings.Length)
            Array.Resize(ref cell.listings, cell.count * 2);
        cell.listings[cell.count++] = listing;
        cell.layers |= listing.layerBit;
    }

    private static void RemoveFrom(ref Cell cell, int slot)
    {
        // The last listing fills the gap, so the order is not kept. If the slot is itself the
        // last, the lower count has already dropped it. The slot must be listed here.
        var last = cell.listings![--cell.count];
        // Rebuilt from the remaining listings, because others may share the layer of the removed
        // one.
        cell.layers = 0;
        foreach (ref var listing in cell.listings.AsSpan(0, cell.count))
        {
            if (listing.slot == slot)
                listing = last;
            cell.layers |= listing.layerBit;
        }
        if (cell.count > 0)
            return;
        _spareLists.Push(cell.listings);
        cell.listings = null;
    }

    private static uint BeginSearch()
    {
        if (_searches == uint.MaxValue) // the counter overflows after a day of play
        {
            for (int i = 0; i < _slotCount; i++)
                _entries[i].lastSearch = 0;
            _searches = 0;
        }
        // The first number is 1, so the 0 in a new entry matches no search.
        return ++_searches;
    }

    private static ref Cell CellAt(int x, int y) => ref _cells[GetIndex(x, y)];

    /// <summary>
    /// Masking wraps negative cells too: (65, -1) becomes column 1 of row 63, index 4033.
    /// </summary>
    private static int GetIndex(int x, int y) => (y & width - 1) * width + (x & width - 1);

    public static Cells GetCells(Vector2 min, Vector2 max) => new(GetCell(min.X), GetCell(min.Y), GetCell(max.X), GetCell(max.Y));

    /// <summary>
    /// Floor puts -1 into cell -1 rather than 0. Clamping before the cast sends infinite
    /// coordinates to the outermost cells.
    /// </summary>
    private static short GetCell(float coordinate) =>
        float.IsNaN(coordinate) ? (short)0 : (short)Math.Clamp(MathF.Floor(coordinate / cellSize), short.MinValue, short.MaxValue);

    /// <summary>Enumerates the colliders of some layers whose bounding boxes overlap a box or the path of a moving circle.</summary>
    public ref struct Search
    {
        // Against rounding errors at the borders of cells.
        private const float margin = 0.01f;

        private readonly Vector2 _min;
        private readonly Vector2 _max;
        private readonly Vector2 _origin;
        private readonly Vector2 _way;
        private readonly float _radius;
        private readonly int _mask;
        private readonly int _lastRow;
        private readonly uint _number;
        private int _row;
        private int _column;
        private int _lastColumn;
        private int _next;
        private Cell _cell;

        public Collider current { get; private set; } = null!;

        public Search(Vector2 min, Vector2 max, int mask)
        {
            // Must happen before the large cell is copied below, or the copy would lack large
            // colliders that still wait.
            if ((_awaitingLayers & mask) != 0)
                PlaceAwaiting();
            _min = min;
            _max = max;
            _mask = mask;
            _number = BeginSearch();
            // One before the first row, as BeginNextRow counts up before it reads. At most 64 rows
            // follow, so none repeats. Heights from 1 to 9 give rows 0 to 2.
            _row = GetCell(min.Y) - 1;
            _lastRow = Math.Min(GetCell(max.Y), _row + width);
            _column = 0;
            // An empty range of columns, so that the first row begins as soon as the large list is
            // read.
            _lastColumn = -1;
            _cell = _cells[large];
        }

        public Search(in Sweep sweep, int mask)
            : this(
                Vector2.Min(sweep.origin, sweep.end) - new Vector2(sweep.radius),
                Vector2.Max(sweep.origin, sweep.end) + new Vector2(sweep.radius),
                mask
            )
        {
            _origin = sweep.origin;
            // Stays zero in a search by box, which therefore visits the full width of each row.
            _way = sweep.end - sweep.origin;
            _radius = sweep.radius + margin;
        }

        public bool Next()
        {
            while (true)
            {
                while ((_cell.layers & _mask) != 0 && _next < _cell.count)
                {
                    var (slot, layerBit) = _cell.listings![_next++];
                    if ((layerBit & _mask) == 0)
                        continue;
                    ref var entry = ref _entries[slot];
                    if (entry.lastSearch == _number)
                        continue;
                    // Sharing a cell proves little, as cells are coarse and repeat, so the boxes
                    // decide. Boxes that just touch pass.
                    if (entry.min.X > _max.X || entry.max.X < _min.X || entry.min.Y > _max.Y || entry.max.Y < _min.Y)
                        continue;
                    entry.lastSearch = _number;
                    current = _colliders[slot]!;
                    return true;
                }
                if (_column > _lastColumn && !BeginNextRow())
                    return false;
                _cell = CellAt(_column++, _row);
                _next = 0;
            }
        }

        /// <summary>Visits only those cells of a row that the path crosses, unless it is so long that the rows repeat.</summary>
        private bool BeginNextRow()
        {
            if (++_row > _lastRow)
                return false;
            float left = _min.X,
                right = _max.X;
            // A path within about one row gains nothing from this. The limit on height keeps each
            // row to a single stretch of the path; the first condition also rules out division by
            // zero.
            if (MathF.Abs(_way.Y) > cellSize && _max.Y - _min.Y < (width - 2) * cellSize)
            {
                float bottom = _row * cellSize - _radius,
                    top = bottom + cellSize + 2 * _radius;
                // Where the path enters and leaves the row, widened by the radius and clamped to
                // its ends. From (0, 0) to (40, 20) as a ray, row 2 spans heights 7.99 to 12.01,
                // so x runs from about 15.97 to 24.03: columns 3 to 6 instead of 0 to 10.
                float enter = _origin.X + _way.X * Math.Clamp((bottom - _origin.Y) / _way.Y, 0, 1);
                float leave = _origin.X + _way.X * Math.Clamp((top - _origin.Y) / _way.Y, 0, 1);
                left = MathF.Min(enter, leave) - _radius;
                right = MathF.Max(enter, leave) + _radius;
            }
            _column = GetCell(left);
            // At most 64 columns, since further ones would repeat the same cells.
            _lastColumn = Math.Min(GetCell(right), _column + width - 1);
            return true;
        }
    }
}
