namespace Utilities.Networking;

public partial class NetworkWorldStaticBehaviour
{
    /// <summary>Lists what stands in the level once in every cell that it covers.</summary>
    internal sealed class GridVisibility(GridVisibilitySettings settings) : NetworkWorldGridVisibility(settings)
    {
        private readonly Dictionary<int, List<NetworkWorldId>> _objects = [];

        protected override List<NetworkWorldId>? GetIds(int key) => _objects.GetValueOrDefault(key);

        public void AddBehaviour(NetworkWorldStaticBehaviour behaviour)
        {
            var (min, max) = GetCoveredSpaces(behaviour);
            for (int x = min.x; x <= max.x; x++)
                for (int y = min.y; y <= max.y; y++)
                {
                    var key = GetKey(new((short)x, (short)y));
                    if (!_objects.TryGetValue(key, out var ids)) _objects[key] = ids = new(1);
                    ids.Add(behaviour.id);
                }
        }

        public void RemoveBehaviour(NetworkWorldStaticBehaviour behaviour)
        {
            var (min, max) = GetCoveredSpaces(behaviour);
            for (int x = min.x; x <= max.x; x++)
                for (int y = min.y; y <= max.y; y++)
                    GetIds(GetKey(new((short)x, (short)y)))?.Remove(behaviour.id);
        }

        public bool IsBehaviourVisibleToConnection(NetworkWorldStaticBehaviour behaviour, NetworkTransportConnection connection)
        {
            if (behaviour.id.removed) return false;
            var center = GetCenter(connection);
            var (min, max) = GetCoveredSpaces(behaviour);
            return GetDistance(center.x, min.x, max.x) <= settings.updateRange && GetDistance(center.y, min.y, max.y) <= settings.updateRange;
        }

        private static int GetDistance(int center, int min, int max) => center < min ? min - center : center > max ? center - max : 0;

        private (ShortVector2 min, ShortVector2 max) GetCoveredSpaces(NetworkWorldStaticBehaviour behaviour)
        {
            var bounds = behaviour.bounds;
            return (settings.GetGridSpace(new(bounds.min.X, bounds.min.Y)), settings.GetGridSpace(new(bounds.max.X, bounds.max.Y)));
        }
    }
}
