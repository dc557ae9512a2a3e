/*
 * Switches between two scene objects, one whole and one wrecked, and sets off a networked
 * explosion when its health runs out. The base class decides when: it sets destroyed once the last
 * hit falls due, and clears it when a reset ends. Every peer shows the wreck, but only the
 * authority creates the explosion.
 */
namespace Game;

/// <summary>Something that blows up when it is shot, such as a barrel.</summary>
public sealed class DestructibleExplosive : RespawningStaticObject
{
    /// <summary>The whole thing, with its hitbox.</summary>
    public SceneObject activeObject = null!;

    /// <summary>The wreck.</summary>
    public SceneObject destroyedObject = null!;
    public Explosion? explosionTemplate;
    public float explosionRadius;
    public ExplosionDamageSettings[] explosionDamageSettings = [];
    public ExplosionHealSettings[] explosionHealSettings = [];

    /// <summary>
    /// Looked up through activeObject instead of _collider, so it also works before OnCreate has
    /// run.
    /// </summary>
    protected override Collider? boundsCollider => activeObject.OrNull()?.GetComponent<Collider>();
    protected override Collider obstacle => _collider;

    protected override bool destroyed
    {
        get => !activeObject.activeSelf;
        set
        {
            activeObject.SetActive(!value);
            destroyedObject.SetActive(value);
        }
    }

    private Collider _collider = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = activeObject.GetComponent<Collider>()!;
        if (explosionTemplate == null)
            Log.Warning("No Explosion On Explosive: " + sceneObject.name);
    }

    protected override void OnObjectDestroyed(TankPlayer.TankPlayerReference player)
    {
        base.OnObjectDestroyed(player);
        // The explosion is credited to the player whose hit took the last health.
        if (localAuthority)
            NetworkWorldDynamicBehaviour
                .CreateNetworkObjectServer(explosionTemplate, player.owner, transform.position)
                ?.Explode(player, explosionRadius, explosionDamageSettings, explosionHealSettings, predicted: false);
    }
}
