namespace Game;

/// <summary>The hitbox of a destructible object. Its layer decides which attacks hit it.</summary>
public sealed class DestructibleStaticObjectDamageReceiverCollision : DamageReceiverCollision<DestructibleStaticObject>
{
    public override DamageReceiverCollisionFlags GetCollisionFlags(TankPlayer.TankPlayerReference player) =>
        sceneObject.layer switch
        {
            Layers.staticResource => DamageReceiverCollisionFlags.StaticResource,
            Layers.barrier => DamageReceiverCollisionFlags.DestructibleBarrier,
            Layers.explosive => DamageReceiverCollisionFlags.DestructibleExplosive,
            _ => DamageReceiverCollisionFlags.None,
        };
}

/// <summary>A trigger round the place of a destructible object, which does not come back while a player's tank is inside.</summary>
public sealed class DestructibleStaticObjectSpawnAreaTrigger : Component
{
    public DestructibleStaticObject staticObject = null!;

    internal bool searching
    {
        set => _collider.enabled = value;
    }

    private Collider _collider = null!;

    protected override void OnCreate()
    {
        _collider = GetComponent<Collider>()!;
        searching = false;
        staticObject.spawnArea = this;
    }

    protected override void OnColliderEnter(Collider other) => staticObject.OnColliderEnterSpawnArea(other);

    protected override void OnColliderExit(Collider other) => staticObject.OnColliderExitSpawnArea(other);
}
