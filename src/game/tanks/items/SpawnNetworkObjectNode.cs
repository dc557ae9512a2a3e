using System.Numerics;

namespace Game;

/// <summary>Lets a shot or mine bring something else into the match.</summary>
/// <typeparam name="V">What it makes.</typeparam>
public abstract class SpawnNetworkObjectNode<T, U, V> : TankSpawnedItemNode<T, U>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
    where V : NetworkWorldDynamicBehaviour
{
    public V template = null!;

    /// <summary>None on peers that do not decide.</summary>
    private protected V? SpawnTemplate(Vector3 position) =>
        tankSpawnedItem.localAuthority
            ? NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(template, tankSpawnedItem.id.owner, position)
            : null;
}
