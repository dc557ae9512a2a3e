/*
 * Shows a projectile's visuals without influencing its flight. Two nodes spawn separate effects,
 * on contact or at the end; they turn their template into an id in OnCreate and pass that id to
 * the effects manager later. The other two drive a particle system and a trail from the
 * projectile's created and destroyed callbacks, so that a reused projectile starts afresh.
 */
using System.Numerics;

namespace Game.ProjectileNodes;

public enum CreateEffectOnContactOrientationType
{
    None,

    /// <summary>The projectile's rotation.</summary>
    Rotation,

    /// <summary>Up axis along the surface normal.</summary>
    Normal,
    Random,
}

/// <summary>Plays an effect on contact, on every peer.</summary>
public sealed class CreateEffectOnContact : ProjectileNode, IProjectileContactListener
{
    public Effect? effectTemplate;
    public CreateEffectOnContactOrientationType orientationType;
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;

    /// <summary>Distance from the surface.</summary>
    public float offsetDistance;
    public bool createEffectOnHitWall;
    public bool createEffectOnHitDoor = true;

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;
    public bool reactsToWalls => createEffectOnHitWall;
    public bool reactsToDoors => createEffectOnHitDoor;

    private int _effectTemplateId;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Later contacts use only this id, so changing the template after creation has no effect.
        _effectTemplateId = EffectsManager.instance.GetEffectId(effectTemplate);
    }

    public bool OnContact(Vector2 point, Vector2 normal)
    {
        // Moves the contact point out along the normal and keeps the projectile's height: point
        // (2, 0), normal (0, 1) and offset 0.5 give (2, 0.5). A negative offset would go into the
        // surface.
        var place = new Vector3(point + normal * offsetDistance, tankSpawnedItem.transform.position.Z);
        // The manager may return no effect; only an existing one is assigned the shooter.
        if (EffectsManager.instance.CreateEffect(_effectTemplateId, place, GetRotation(normal)) is { } effect)
            effect.player = tankSpawnedItem.player;
        return false;
    }

    /// <summary>
    /// Rotation reads the transform, while nodes told of the same contact change the sweep's own
    /// copy. An effect therefore shows the rotation from before a bounce, even if the bouncing node
    /// ran first. None takes the last case, which leaves the effect unrotated.
    /// </summary>
    private Quaternion GetRotation(Vector2 normal) =>
        orientationType switch
        {
            CreateEffectOnContactOrientationType.Rotation => tankSpawnedItem.transform.rotation,
            CreateEffectOnContactOrientationType.Normal => normal.ToRotation(),
            CreateEffectOnContactOrientationType.Random => Euler.AboutZ(Random.Range(0f, 360f)),
            _ => Quaternion.Identity,
        };
}

/// <summary>Plays an effect when the projectile ends, on the authority and the shooter's client only.</summary>
public sealed class CreateEffectOnDestroy : ProjectileNode, IProjectileEventListener
{
    public Effect? effectTemplate;

    private int _effectTemplateId;

    protected override void OnCreate()
    {
        base.OnCreate();
        _effectTemplateId = EffectsManager.instance.GetEffectId(effectTemplate);
    }

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnDestroyed;

    public void OnDestroyed()
    {
        // On a contact, the sweep moves the transform to the hit before telling its listeners, so
        // an effect for a projectile that ends there appears at the surface and not where the
        // update began.
        if (EffectsManager.instance.CreateEffect(_effectTemplateId, tankSpawnedItem.transform.position) is { } effect)
            effect.player = tankSpawnedItem.player;
    }
}

/// <summary>Emits particles while the projectile flies.</summary>
public sealed class ResetParticle : ProjectileNode, IProjectileEventListener
{
    public ParticleSystem particle = null!;

    /// <summary>
    /// Both types are needed: without the second, OnDestroyed wouldn't be asked for and nothing
    /// here would stop the emission.
    /// </summary>
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type is TankSpawnedItemEventListenerType.OnCreated or TankSpawnedItemEventListenerType.OnDestroyed;

    public void OnCreated() => particle.Play();

    public void OnDestroyed() => particle.Stop();
}

/// <summary>Clears the trail of a pooled projectile.</summary>
public sealed class ResetTrail : ProjectileNode, IProjectileEventListener
{
    public TrailRenderer trail = null!;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnCreated;

    /// <summary>
    /// Otherwise the trail could draw a streak from where the last flight ended to where this one
    /// begins.
    /// </summary>
    public void OnCreated() => trail.Clear();
}
