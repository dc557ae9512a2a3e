using Utilities.Recycling;

namespace Utilities.Networking;

public partial class NetworkWorldDynamicBehaviour
{
    private GridVisibility.Bucket? _bucket;

    /// <summary>Follows moving objects from cell to cell. Only cells with objects exist.</summary>
    internal sealed class GridVisibility(GridVisibilitySettings settings) : NetworkWorldGridVisibility(settings)
    {
        private readonly ObjectRecycler<Bucket> _bucketRecycler = new();
        private readonly Dictionary<int, Bucket> _buckets = new(NetworkWorld.maxDynamicObjects);
        private readonly List<ShortVector2> _centers = [];      // of everybody in the send pass

        /// <summary>The objects of one cell, in the order of their arrival.</summary>
        internal sealed class Bucket : RecycleableObject<Bucket>
        {
            public ShortVector2 gridSpace;
            public readonly List<NetworkWorldId> ids = [];
        }

        protected override List<NetworkWorldId>? GetIds(int key) => _buckets.GetValueOrDefault(key)?.ids;

        public void AddBehaviour(NetworkWorldDynamicBehaviour behaviour) => PutInBucket(behaviour, GetGridSpace(behaviour));

        public void RemoveBehaviour(NetworkWorldDynamicBehaviour behaviour)
        {
            if (behaviour._bucket != null) TakeOutOfBucket(behaviour);
            else Log.Error($"******************** Object Not Found For Removal ********************\nName: {behaviour.sceneObject.name}\nId: {behaviour.id.index}");
        }

        private ShortVector2 GetGridSpace(NetworkWorldDynamicBehaviour behaviour)
        {
            var position = behaviour.transform.position;
            return settings.GetGridSpace(new(position.X, position.Y));
        }

        private void PutInBucket(NetworkWorldDynamicBehaviour behaviour, ShortVector2 gridSpace)
        {
            if (!_buckets.TryGetValue(GetKey(gridSpace), out var bucket))
            {
                _buckets[GetKey(gridSpace)] = bucket = _bucketRecycler.ActivateObject();
                bucket.gridSpace = gridSpace;
            }
            bucket.ids.Add(behaviour.id);
            behaviour._bucket = bucket;
        }

        private void TakeOutOfBucket(NetworkWorldDynamicBehaviour behaviour)
        {
            var bucket = behaviour._bucket!;
            behaviour._bucket = null;
            bucket.ids.Remove(behaviour.id);
            if (bucket.ids.Count > 0) return;
            _buckets.Remove(GetKey(bucket.gridSpace));
            _bucketRecycler.DeactivateObject(bucket);
        }

        /// <summary>Brings every object into the cell in which it is now.</summary>
        public override void Refresh()
        {
            _centers.Clear();
            foreach (var connection in NetworkWorldViewers.all) _centers.Add(GetCenter(connection));
            for (var node = _bucketRecycler.firstActiveNode; node != null;)
            {
                var bucket = node.Value;
                node = node.Next;
                for (var i = 0; i < bucket.ids.Count;)
                {
                    var behaviour = (NetworkWorldDynamicBehaviour)bucket.ids[i].networkObject;
                    var gridSpace = GetGridSpace(behaviour);
                    if (gridSpace == bucket.gridSpace)
                    {
                        i++;
                        continue;
                    }
                    TakeOutOfBucket(behaviour); // the next one takes its place
                    PutInBucket(behaviour, gridSpace);
                }
            }
        }

        public bool IsBehaviourVisibleToConnection(NetworkWorldDynamicBehaviour behaviour, NetworkTransportConnection connection) =>
            !behaviour.id.removed && IsInRange(GetGridSpace(behaviour) - GetCenter(connection));

        public void AddViewers(NetworkWorldDynamicBehaviour behaviour, NetworkWorldViewers viewers)
        {
            if (behaviour.id.removed || behaviour._bucket is not { } bucket) return;
            for (var i = 0; i < _centers.Count; i++)
                if (IsInRange(bucket.gridSpace - _centers[i])) viewers.Add(NetworkWorldViewers.all[i]);
        }

        private bool IsInRange(ShortVector2 way) => Math.Abs((int)way.x) <= settings.updateRange && Math.Abs((int)way.y) <= settings.updateRange;
    }
}
