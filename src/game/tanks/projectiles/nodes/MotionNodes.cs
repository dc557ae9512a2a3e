using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>Reflects the projectile off what it hits.</summary>
public sealed class Bounce : ProjectileNode, IProjectileEventListener
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    public bool bounceOffWalls;
    public bool bounceOffDoors = true;

    /// <summary>Lets it face where it flies. Otherwise it turns by as much as its path does.</summary>
    public bool orientRotationToVelocity;

    /// <summary>Sets its age at each bounce, as if it were fired anew.</summary>
    public bool overrideTime;
    public TankTurretFireCurve overrideTimeAmount = new();

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;

    private protected override TankTurretFireCurve actionTime => overrideTimeAmount;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type switch
        {
            TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision => collisionFlags != 0,
            TankSpawnedItemEventListenerType.OnHitWall => bounceOffWalls,
            TankSpawnedItemEventListenerType.OnHitDoor => bounceOffDoors,
            _ => false,
        };

    public bool OnHitWall(Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) =>
        Reflect(normal, ref velocity, ref rotation);

    public bool OnHitDoor(Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) =>
        Reflect(normal, ref velocity, ref rotation);

    public bool OnHitDamageReceiverCollision(
        DamageReceiverCollision collision,
        Vector2 point,
        Vector2 normal,
        ref Vector2 velocity,
        ref float rotation
    ) => Reflect(normal, ref velocity, ref rotation);

    private bool Reflect(Vector2 normal, ref Vector2 velocity, ref float rotation)
    {
        var before = velocity;
        if (Vector2.Dot(before, normal) >= 0)
            return false; // it is on its way out
        velocity = Vector2.Reflect(before, normal);
        if (orientRotationToVelocity)
            rotation = velocity.GetAngle();
        else
            rotation += before.GetAngleTo(velocity) * (Vector2.Dot(normal.Perpendicular(), velocity) < 0 ? -1 : 1);
        if (overrideTime)
            tankSpawnedItem.SetTime(EvaluateTankTurretFireCurve(overrideTimeAmount));
        return false;
    }
}

/// <summary>Lets the projectile fall to the floor. It flies over walls of the floor plan while it is higher than they are.</summary>
public sealed class Gravity : ProjectileNode, IProjectileEventListener
{
    private const float smallestShare = 0.05f; // of the height at which it was fired

    /// <summary>The age at which it reaches the floor, in seconds. It must be positive.</summary>
    public TankTurretFireCurve fallTime = new();

    private float _startHeight;
    private float _gravity;

    private protected override TankTurretFireCurve actionTime => fallTime;

    private protected override SelectableAnimationCurve divisor => fallTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type is TankSpawnedItemEventListenerType.OnCreated or TankSpawnedItemEventListenerType.OnUpdated;

    /// <summary>A client may first see the projectile during its fall, so the height at which it was fired is calculated.</summary>
    public void OnCreated()
    {
        float fall = EvaluateTankTurretFireCurve(fallTime),
            fallen = tankSpawnedItem.time / fall,
            share = 1 - fallen * fallen;
        _startHeight = tankSpawnedItem.transform.position.Z;
        if (MathF.Abs(share) > smallestShare)
            _startHeight /= share;
        _gravity = _startHeight / (0.5f * fall * fall);
    }

    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation)
    {
        position.Z = _startHeight - 0.5f * _gravity * time * time;
        return false;
    }
}

/// <summary>Turns the projectile at a constant or changing rate.</summary>
public sealed class Rotate : Rotate<Projectile, IProjectileEventListener>, IProjectileEventListener
{
    /// <summary>Bends its path. Otherwise only what is seen of it turns.</summary>
    public bool rotateVelocity;

    /// <summary>Turns it only as much as its tank drove sideways when it fired.</summary>
    public bool curveball;

    public StepUpdatesType stepUpdatesType => rotateVelocity ? StepUpdatesType.On : StepUpdatesType.Acceleration;

    private float strength =>
        curveball ? Vector2.Dot(tankSpawnedItem.initialDirection.Perpendicular(), tankSpawnedItem.initialVelocity) : 1;

    public override bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == TankSpawnedItemEventListenerType.OnCreated || base.ReceivesMessageType(type);

    public void OnCreated()
    {
        if (!tankSpawnedItem.localAuthority && !rotateVelocity)
            tankSpawnedItem.FlyWithoutTurn(EvaluateTankSpawnedItemCurve(rotationRate) * tankSpawnedItem.time * strength);
    }

    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation)
    {
        float angle = GetDeltaRotation(time) * strength;
        rotation += angle;
        if (rotateVelocity)
            velocity = velocity.OffsetDirection(angle);
        return false;
    }
}

/// <summary>Turns the projectile to and fro within a range.</summary>
public sealed class RotateRange : RotateRange<Projectile, IProjectileEventListener>, IProjectileEventListener
{
    /// <summary>Lets it weave. Otherwise only what is seen of it turns.</summary>
    public bool rotateVelocity;

    public StepUpdatesType stepUpdatesType => rotateVelocity ? StepUpdatesType.On : StepUpdatesType.Acceleration;

    /// <summary>Clients receive the projectile with this turn.</summary>
    public void OnCreated()
    {
        if (!tankSpawnedItem.localAuthority)
        {
            if (!rotateVelocity)
                tankSpawnedItem.FlyWithoutTurn(GetPresentRotation());
            return;
        }
        float angle = GetInitialRotation();
        tankSpawnedItem.transform.rotation = tankSpawnedItem.direction.OffsetDirection(angle).ToRotation();
        if (rotateVelocity)
            tankSpawnedItem.velocity = tankSpawnedItem.velocity.OffsetDirection(angle);
    }

    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation)
    {
        float angle = GetDeltaRotation(time);
        rotation += angle;
        if (rotateVelocity)
            velocity = velocity.OffsetDirection(angle);
        return false;
    }
}

/// <summary>Resizes the projectile over its life, and its hitboxes with it.</summary>
public sealed class Scale : Scale<Projectile, IProjectileEventListener>, IProjectileEventListener
{
    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation)
    {
        OnTimeChanged(time);
        return false;
    }
}
