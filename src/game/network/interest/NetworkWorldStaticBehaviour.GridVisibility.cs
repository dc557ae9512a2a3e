/*
 * Decides which level objects a connection sees by comparing the cells they cover with a square of
 * cells around the one its player looks at. Adding an object lists its id under each covered cell,
 * and removing it takes those entries out again. An update fetches the view of the centre cell,
 * which is built on first use and then shared by all connections that look at the same cell. Both
 * adding and removing discard these views, so the next update rebuilds them from the cell lists.
 */
using System.Numerics;
using static Utilities.Networking.GridVisibilitySettings;

namespace Utilities.Networking;

public partial class NetworkWorldStaticBehaviour
{
    /// <summary>Interest management for objects fixed in the level: lists each object in every grid cell that it covers.</summary>
    internal sealed class GridVisibility(GridVisibilitySettings settings) : NetworkWorldId.NetworkWorldObjectVisibility
    {
        private readonly Dictionary<int, List<NetworkWorldId>> _objects = [];
        private readonly Dictionary<int, View> _views = []; // cache: the objects visible from each cell

        /// <summary>
        /// Scratch list for FindView, which copies it into a new array so that a cached view keeps
        /// its ids when the list is cleared.
        /// </summary>
        private readonly List<NetworkWorldId> _found = [];

        private readonly record struct View(NetworkWorldId[] ids, NetworkWorldIdSet set);

        public void AddBehaviour(NetworkWorldStaticBehaviour behaviour)
        {
            // Drops every view, since an object covering several cells can belong to many of them.
            _views.Clear();
            var (min, max) = GetCoveredSpaces(behaviour);
            // The counters are int because a short would wrap around at 32767 and never pass a
            // maximum of that value.
            for (int x = min.x; x <= max.x; x++)
            for (int y = min.y; y <= max.y; y++)
            {
                var key = GetKey(new((short)x, (short)y));
                if (!_objects.TryGetValue(key, out var ids))
                    _objects[key] = ids = new(1);
                ids.Add(behaviour.id);
            }
        }

        /// <summary>
        /// Finds the cells from the bounds again, so these must still give the same cells as when
        /// the object was added; otherwise entries stay behind.
        /// </summary>
        public void RemoveBehaviour(NetworkWorldStaticBehaviour behaviour)
        {
            _views.Clear();
            var (min, max) = GetCoveredSpaces(behaviour);
            for (int x = min.x; x <= max.x; x++)
            for (int y = min.y; y <= max.y; y++)
                _objects.GetValueOrDefault(GetKey(new((short)x, (short)y)))?.Remove(behaviour.id);
        }

        public override void UpdateConnectionInfo(
            NetworkWorldConnectionInfo connectionInfo,
            FiniteList<NetworkWorldId> addedIds,
            NetworkWorldIdSet visibleIds
        )
        {
            var center = GetCenter(connectionInfo.connection);
            if (!_views.TryGetValue(GetKey(center), out var view))
                _views[GetKey(center)] = view = FindView(center);
            // Comes before the early return, so that visibleIds is complete even when the
            // connection gains nothing new.
            visibleIds.Add(view.set);
            if (connectionInfo.visibility.ContainsAll(view.set))
                return; // the usual case
            foreach (var id in view.ids)
                if (!id.removed)
                    AddVisibleId(id.index, connectionInfo, addedIds, visibleIds);
        }

        private ShortVector2 GetCenter(NetworkTransportConnection connection) =>
            settings.GetGridSpace(GetPositionForConnection(connection));

        /// <summary>
        /// Gathers the ids from a square of 2 * updateRange + 1 cells a side; a range of 2 reads 25
        /// cells.
        /// </summary>
        private View FindView(ShortVector2 center)
        {
            _found.Clear();
            var set = new NetworkWorldIdSet();
            for (var x = -settings.updateRange; x <= settings.updateRange; x++)
            for (var y = -settings.updateRange; y <= settings.updateRange; y++)
                if (_objects.TryGetValue(GetKey(center + new ShortVector2(x, y)), out var ids))
                    foreach (var id in ids)
                        if (!set.Contains(id.index)) // a large object is in several cells
                        {
                            set.Add(id.index);
                            _found.Add(id);
                        }
            return new([.. _found], set);
        }

        /// <summary>
        /// Answers from the current bounds without the cached views. With a range of 2, an object
        /// covering x 5 to 8 is in reach on that axis from cell 3 (distance 2) but not from cell 2.
        /// </summary>
        public bool IsBehaviourVisibleToConnection(NetworkWorldStaticBehaviour behaviour, NetworkTransportConnection connection)
        {
            if (behaviour.id.removed)
                return false;
            var center = GetCenter(connection);
            var (min, max) = GetCoveredSpaces(behaviour);
            return GetDistance(center.x, min.x, max.x) <= settings.updateRange
                && GetDistance(center.y, min.y, max.y) <= settings.updateRange;
        }

        private static int GetDistance(int center, int min, int max) =>
            center < min ? min - center
            : center > max ? center - max
            : 0;

        private (ShortVector2 min, ShortVector2 max) GetCoveredSpaces(NetworkWorldStaticBehaviour behaviour)
        {
            var bounds = behaviour.bounds;
            return (settings.GetGridSpace(bounds.min.AsVector2()), settings.GetGridSpace(bounds.max.AsVector2()));
        }
    }
}
