using System.Numerics;

namespace Game;

/// <summary>A node that spawns another network object.</summary>
/// <typeparam name="V">Type of the spawned object.</typeparam>
public abstract class SpawnNetworkObjectNode<T, U, V> : TankSpawnedItemNode<T, U>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
    where V : NetworkWorldDynamicBehaviour
{
    public V template = null!;

    /// <summary>Null on all peers but the authority.</summary>
    private protected V? SpawnTemplate(Vector3 position) =>
        tankSpawnedItem.localAuthority
            ? NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(template, tankSpawnedItem.id.owner, position)
            : null;
}
