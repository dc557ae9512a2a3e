using System.Numerics;
using System.Runtime.InteropServices;
using static Utilities.Networking.GridVisibilitySettings;

namespace Utilities.Networking;

public partial class NetworkWorldDynamicBehaviour
{
    private GridVisibility.Bucket? _bucket;

    /// <summary>
    /// Interest management for moving objects: sorts them into grid cells and finds which connections see each cell.
    /// Only occupied cells exist.
    /// </summary>
    internal sealed class GridVisibility(GridVisibilitySettings settings) : NetworkWorldBatchedVisibility
    {
        private readonly ObjectRecycler<Bucket> _bucketRecycler = new();
        private readonly Dictionary<int, Bucket> _buckets = new(NetworkWorld.maxDynamicObjects);
        private readonly List<Bucket> _sortedBuckets = []; // sorted by x, then y
        private readonly List<ShortVector2> _centers = []; // the cell that each connection in the send pass looks at

        /// <summary>The objects in one cell, in the order of their arrival, and the connections that see them.</summary>
        internal sealed class Bucket : RecycleableObject<Bucket>, IComparable<Bucket>
        {
            public ShortVector2 gridSpace;
            public readonly List<NetworkWorldDynamicBehaviour> behaviours = [];
            public readonly NetworkWorldViewers viewers = new();

            public int CompareTo(Bucket? other) => (gridSpace.x, gridSpace.y).CompareTo((other!.gridSpace.x, other.gridSpace.y));
        }

        public void AddBehaviour(NetworkWorldDynamicBehaviour behaviour) => PutInBucket(behaviour, GetGridSpace(behaviour));

        public void RemoveBehaviour(NetworkWorldDynamicBehaviour behaviour)
        {
            if (behaviour._bucket != null)
                TakeOutOfBucket(behaviour);
            else
                Log.Error(
                    $"******************** Object Not Found For Removal ********************\nName: {behaviour.sceneObject.name}\nId: {behaviour.id.index}"
                );
        }

        private ShortVector2 GetGridSpace(NetworkWorldDynamicBehaviour behaviour)
        {
            var position = behaviour.transform.position;
            return settings.GetGridSpace(position.AsVector2());
        }

        private void PutInBucket(NetworkWorldDynamicBehaviour behaviour, ShortVector2 gridSpace)
        {
            if (!_buckets.TryGetValue(GetKey(gridSpace), out var bucket))
            {
                _buckets[GetKey(gridSpace)] = bucket = _bucketRecycler.ActivateObject();
                bucket.gridSpace = gridSpace;
                _sortedBuckets.Insert(~_sortedBuckets.BinarySearch(bucket), bucket);
            }
            bucket.behaviours.Add(behaviour);
            behaviour._bucket = bucket;
        }

        private void TakeOutOfBucket(NetworkWorldDynamicBehaviour behaviour)
        {
            var bucket = behaviour._bucket!;
            behaviour._bucket = null;
            var place = 0;
            while (!ReferenceEquals(bucket.behaviours[place], behaviour))
                place++;
            bucket.behaviours.RemoveAt(place);
            if (bucket.behaviours.Count > 0)
                return;
            _buckets.Remove(GetKey(bucket.gridSpace));
            _sortedBuckets.RemoveAt(_sortedBuckets.BinarySearch(bucket));
            _bucketRecycler.DeactivateObject(bucket);
        }

        protected override void ShowObjects(NetworkWorldSendPass pass)
        {
            UpdateBuckets();
            _centers.Clear();
            foreach (var connection in pass.connections)
                _centers.Add(GetCenter(connection));
            foreach (var bucket in _sortedBuckets)
            {
                bucket.viewers.Begin(pass);
                FindViewers(bucket);
                foreach (var behaviour in bucket.behaviours)
                    Show(behaviour.id, bucket.viewers);
            }
        }

        private void FindViewers(Bucket bucket)
        {
            var centers = CollectionsMarshal.AsSpan(_centers);
            for (var place = 0; place < centers.Length; place++)
                bucket.viewers.AddIf(place, IsInRange(bucket.gridSpace - centers[place]));
        }

        private ShortVector2 GetCenter(NetworkTransportConnection connection) =>
            settings.GetGridSpace(GetPositionForConnection(connection));

        /// <summary>Moves every object that has crossed a cell border into its new cell.</summary>
        private void UpdateBuckets()
        {
            for (var node = _bucketRecycler.firstActiveNode; node != null; )
            {
                var bucket = node.Value;
                node = node.Next;
                for (var i = 0; i < bucket.behaviours.Count; )
                {
                    var behaviour = bucket.behaviours[i];
                    var gridSpace = behaviour.staysInPlace ? bucket.gridSpace : GetGridSpace(behaviour);
                    if (gridSpace == bucket.gridSpace)
                    {
                        i++;
                        continue;
                    }
                    TakeOutOfBucket(behaviour); // the next object moves to index i
                    PutInBucket(behaviour, gridSpace);
                }
            }
        }

        public bool IsBehaviourVisibleToConnection(NetworkWorldDynamicBehaviour behaviour, NetworkTransportConnection connection) =>
            !behaviour.id.removed && IsInRange(GetGridSpace(behaviour) - GetCenter(connection));

        /// <summary>
        /// Adds the connections that see the object. Valid for the other visibilities too, because this one is
        /// refreshed first in a send pass.
        /// </summary>
        public static void AddViewers(NetworkWorldDynamicBehaviour behaviour, NetworkWorldViewers viewers)
        {
            if (!behaviour.id.removed && behaviour._bucket is { } bucket)
                viewers.Add(bucket.viewers);
        }

        /// <summary>Branch-free, because it runs for every cell and connection and a branch would be mispredicted often.</summary>
        private bool IsInRange(ShortVector2 way) =>
            (uint)(way.x + settings.updateRange) < settings.updateSize & (uint)(way.y + settings.updateRange) < settings.updateSize;
    }
}
