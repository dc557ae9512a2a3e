using System.Numerics;

namespace Game;

/// <summary>A projectile's state during an update, which its nodes may change.</summary>
internal struct ProjectileFlight(Projectile projectile)
{
    public Vector2 position = projectile.transform.position.AsVector2();
    public Vector2 velocity = projectile.velocity;
    public float rotation = projectile.transform.euler.Z;

    /// <summary>Negative above the floor, as z points down.</summary>
    public readonly float height = projectile.transform.position.Z;

    /// <summary>Direction of the acceleration. Changes of rotation apply from the next update.</summary>
    public readonly Vector2 facing = projectile.direction;
}

/// <summary>Moves a projectile and finds what it hits on the way (continuous collision detection).</summary>
internal sealed class ProjectileSweep(Projectile projectile)
{
    public static readonly int wallCollisionMask = Layers.Mask(Layers.wall, Layers.block, Layers.gate);

    private static readonly int _enemyMask = DamageReceiverCollision.GetDamageReceiverCollisionMask(DamageReceiverCollisionFlags.Enemies);

    private const int passes = 2;

    /// <summary>Between a surface and the centre of what hit it. Less, and clients could round the centre to the far side of a wall.</summary>
    private const float surfaceDistance = 0.01f;

    /// <summary>What was hit. If receiver and tank are both null, it was a wall or door.</summary>
    private readonly record struct Target(DamageReceiverCollision? receiver, TankComponents.Tank? tank, DamageReceiverCollisionFlags flags);

    private static readonly Hit[] _collisions = new Hit[10];
    private static readonly Hit[] _walls = new Hit[10];

    private readonly List<IProjectileEventListener> _listeners = [];
    private readonly HashSet<Collider> _ignoringColliders = [];
    private DamageReceiverCollisionFlags _damageReceiverCollisionFlags;
    private int _receiverMask;
    private bool _collidesWithTanks;

    public void Add(IProjectileEventListener listener)
    {
        _listeners.Add(listener);
        _damageReceiverCollisionFlags |= listener.damageReceiverCollisionFlags;
        _receiverMask = DamageReceiverCollision.GetDamageReceiverCollisionMask(_damageReceiverCollisionFlags);
        _collidesWithTanks |= listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnHitTank);
    }

    public void Ignore(Collider? collider)
    {
        if (collider != null)
            _ignoringColliders.Add(collider);
    }

    public void Clear() => _ignoringColliders.Clear();

    /// <summary>Handles up to two contacts per update. Returns true if the projectile ends.</summary>
    public bool Fly(ref ProjectileFlight flight, float time)
    {
        for (int pass = 0; pass < passes; pass++)
        {
            var way = flight.velocity * time + flight.facing * (projectile.acceleration * 0.5f * time * time);
            float length = way.Length();
            if (Maths.Approximately(length, 0))
                return false;
            if (!FindContact(flight, way / length, length, out var contact, out var target))
            {
                flight.position += way;
                flight.velocity += flight.facing * (projectile.acceleration * time);
                return false;
            }
            float taken = time * (contact.distance / length);
            flight.position = isCircle ? flight.position + way / length * contact.distance : contact.point;
            flight.position += contact.normal * surfaceDistance;
            flight.velocity += flight.facing * (projectile.acceleration * taken);
            // Explosions begin here.
            projectile.transform.position = new(flight.position, flight.height);
            if (Tell(ref flight, contact, target))
                return true;
            if (projectile.ended)
                return false;
            time -= taken;
        }
        return false;
    }

    private bool isCircle => projectile.collisionType == ProjectileCollisionType.Circle;

    private bool FindContact(in ProjectileFlight flight, Vector2 direction, float length, out Hit contact, out Target target)
    {
        int mask = _receiverMask | wallCollisionMask | (_collidesWithTanks ? DamageReceiverCollision.tankMask : 0);
        float radius = isCircle ? projectile.collisionRadius * projectile.transform.localScale.X : 0;
        int count = Physics.CircleCast(flight.position, radius, direction, length, mask, _collisions);
        contact = default;
        target = default;
        foreach (var hit in _collisions.AsSpan(0, count))
        {
            if (hit.distance > length)
                break;
            if (_ignoringColliders.Contains(hit.collider) || !Stops(hit, flight.height, out target))
                continue;
            if (hit.distance > 0 || !IsWall(hit.collider))
            {
                contact = hit;
                return true;
            }
            // It grew or was fired so close to the wall that it touches it. Only its centre is stopped, so that it can leave.
            if (Physics.CircleCast(hit.collider, flight.position, radius: 0, direction, length, out var entry))
            {
                contact = entry;
                length = entry.distance;
            }
        }
        return contact.collider != null;
    }

    private bool Stops(in Hit contact, float height, out Target target)
    {
        target = default;
        if (IsWall(contact.collider))
            return projectile.IsStoppedBy(contact.collider, height);
        if ((Layers.Mask(contact.collider.sceneObject.layer) & _receiverMask) == 0)
            return true;
        if (
            contact.collider.GetComponent<DamageReceiverCollision>() is not { } receiver
            || receiver.BehaviourIsOwner(projectile)
            || !receiver.CanBeDamagedByPlayer(projectile.player)
        )
            return false;

        var flags = receiver.GetCollisionFlags(projectile.player);
        var tank = (receiver as TankDamageReceiverCollision)?.damageReceiver;
        if ((flags & _damageReceiverCollisionFlags) != 0)
        {
            target = new(receiver, _collidesWithTanks ? tank : null, flags);
            return true;
        }
        if (flags == DamageReceiverCollisionFlags.TankTeammate && projectile.localOwner && tank != null)
        {
            _ignoringColliders.Add(contact.collider);
            Projectile.RaiseHitTeammate(projectile.player, tank);
        }
        return false;
    }

    private static bool IsWall(Collider collider) => (Layers.Mask(collider.sceneObject.layer) & wallCollisionMask) != 0;

    /// <summary>Whether an item that begins at the second place would be behind a wall, also where clients round that place.</summary>
    public static bool IsWallBetween(TankSpawnedItem template, Vector2 from, Vector2 to, float height)
    {
        var way = to - from;
        int count = Physics.CircleCast(from, surfaceDistance, way, way.Length(), wallCollisionMask, _walls);
        foreach (var wall in _walls.AsSpan(0, count))
            if (template.IsStoppedBy(wall.collider, height))
                return true;
        return false;
    }

    /// <summary>
    /// Where a shot begins: at the muzzle, or at a target between the tank's centre and the muzzle. Tanks drive through each other, and
    /// long barrels poke through what is thin.
    /// </summary>
    public static Vector2 FindStart(TankPlayer.TankPlayerReference player, Vector2 center, Vector2 muzzle)
    {
        var barrel = muzzle - center;
        int count = Physics.CircleCast(center, surfaceDistance, barrel, barrel.Length(), _enemyMask, _collisions);
        foreach (var hit in _collisions.AsSpan(0, count))
        {
            bool isBehind = hit.distance == 0 && Vector2.Dot(hit.collider.transform.position.AsVector2() - center, barrel) < 0;
            if (!isBehind && IsEnemy(hit.collider, player))
                return center + Maths.Normalize(barrel) * hit.distance;
        }
        return muzzle;
    }

    private static bool IsEnemy(Collider collider, TankPlayer.TankPlayerReference player) =>
        collider.GetComponent<DamageReceiverCollision>() is { } receiver
        && (receiver.GetCollisionFlags(player) & DamageReceiverCollisionFlags.Enemies) != 0
        && receiver.CanBeDamagedByPlayer(player);

    private bool Tell(ref ProjectileFlight flight, in Hit contact, in Target target)
    {
        if (target.receiver == null)
            return TellOfLevel(ref flight, contact);
        _ignoringColliders.Add(contact.collider);
        bool ends = false;
        foreach (var listener in _listeners)
            if (
                listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision)
                && (listener.damageReceiverCollisionFlags & target.flags) != 0
            )
                ends |= listener.OnHitDamageReceiverCollision(
                    target.receiver,
                    contact.point,
                    contact.normal,
                    ref flight.velocity,
                    ref flight.rotation
                );
        if (target.tank == null)
            return ends;
        foreach (var listener in _listeners)
            if (
                listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnHitTank)
                && (listener.damageReceiverCollisionFlags & target.flags) != 0
            )
                ends |= listener.OnHitTank(target.tank, contact.point, contact.normal, ref flight.velocity, ref flight.rotation);
        return ends;
    }

    /// <summary>After it bounces off a wall, it may hit the same targets again.</summary>
    private bool TellOfLevel(ref ProjectileFlight flight, in Hit contact)
    {
        _ignoringColliders.Clear();
        bool isWall = IsWall(contact.collider),
            ends = false;
        if (isWall && contact.distance == 0)
            _ignoringColliders.Add(contact.collider); // a gate has closed around it, and it may bounce out
        var type = isWall ? TankSpawnedItemEventListenerType.OnHitWall : TankSpawnedItemEventListenerType.OnHitDoor;
        foreach (var listener in _listeners)
            if (listener.ReceivesMessageType(type))
                ends |= isWall
                    ? listener.OnHitWall(contact.point, contact.normal, ref flight.velocity, ref flight.rotation)
                    : listener.OnHitDoor(contact.point, contact.normal, ref flight.velocity, ref flight.rotation);
        return ends;
    }
}
