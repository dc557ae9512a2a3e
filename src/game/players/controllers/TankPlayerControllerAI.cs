/*
 * Chooses move, aim and fire input for a tank without a human, according to one mode. MoveToPoint,
 * MoveInVolume and AttackPlayer set the mode together with the goal it needs, and the input
 * overrides then switch on that mode whenever they are asked. The modes with a goal share
 * targetPoint, which volume and attack mode overwrite as they run. Random moving, aiming and
 * firing keep separate timers, so they change independently.
 */
using System.Numerics;

namespace Game;

public enum TankPlayerControllerAIMode
{
    None,
    MoveRandom,
    MoveInVolume,

    /// <summary>Leads the target player to a point.</summary>
    MoveToPoint,
    AttackTargetPlayer,
}

/// <summary>Drives the tank of a computer player. AI spawn points and the tutorial tell it what to do.</summary>
public sealed class TankPlayerControllerAI : TankPlayerController
{
    /// <summary>How far it gets ahead of the player whom it leads.</summary>
    public float maxDistanceFromTargetPlayer;

    /// <summary>It has reached a point when it is this close.</summary>
    public float minPointDistance;

    // Seconds between random decisions.
    public float moveDirectionUpdateInterval;
    public float aimDirectionUpdateInterval;
    public float firingInputUpdateInterval;

    /// <summary>An attacker backs away when it is closer than this.</summary>
    public float minPlayerDistance;

    /// <summary>For aiming at moving tanks.</summary>
    public float projectileSpeed;

    /// <summary>The player to attack or to lead.</summary>
    public TankPlayer? targetPlayer { get; set; }
    public Vector2 targetPoint { get; set; }
    public Rect moveVolume { get; set; }

    /// <summary>
    /// Starts random, so the tank wanders and fires before it gets an order; none of the order
    /// methods returns to this mode.
    /// </summary>
    private TankPlayerControllerAIMode _mode = TankPlayerControllerAIMode.MoveRandom;
    private Vector2 _moveDirection;
    private Vector2 _aimDirection;
    private bool _firingInput;
    private double _nextMoveDirectionUpdateTime;
    private double _nextAimDirectionUpdateTime;
    private double _nextFiringInputUpdateTime;

    /// <summary>
    /// Requires a tank: the move and aim calculations that read it must not run while the
    /// controller has none.
    /// </summary>
    private Vector2 position => tank!.localPosition;

    /// <summary>Null while the target player has no tank.</summary>
    private PlayerTank? targetTank => targetPlayer is { } target ? PlayerTank.GetTankForReference(target.tank.tankId) : null;

    /// <summary>
    /// Leaves targetPlayer alone. Set that as well if the tank should wait for someone; without it,
    /// or while that player has no tank, it drives on to the point without waiting.
    /// </summary>
    public void MoveToPoint(Vector2 point)
    {
        _mode = TankPlayerControllerAIMode.MoveToPoint;
        targetPoint = point;
    }

    public void MoveInVolume(Rect volume)
    {
        _mode = TankPlayerControllerAIMode.MoveInVolume;
        moveVolume = volume;
        targetPoint = GetRandomPoint(volume);
    }

    public void AttackPlayer(TankPlayer attacked)
    {
        _mode = TankPlayerControllerAIMode.AttackTargetPlayer;
        targetPlayer = attacked;
    }

    protected override bool IsMoveInput() => true;

    protected override bool IsAimInput() => true;

    protected override bool IsFiringInput() =>
        _mode switch
        {
            TankPlayerControllerAIMode.AttackTargetPlayer => targetTank != null,
            TankPlayerControllerAIMode.MoveRandom => UpdateRandomFiring(),
            _ => false,
        };

    protected override Vector2 UpdateMoveInput(Quaternion rotation) =>
        _mode switch
        {
            TankPlayerControllerAIMode.MoveRandom => UpdateRandomDirection(
                ref _moveDirection,
                ref _nextMoveDirectionUpdateTime,
                moveDirectionUpdateInterval
            ),
            TankPlayerControllerAIMode.MoveInVolume => MoveInVolume(),
            TankPlayerControllerAIMode.MoveToPoint => IsTooFarAhead() ? default : MoveToTargetPoint(),
            TankPlayerControllerAIMode.AttackTargetPlayer => MoveToTargetPlayer(),
            _ => default,
        };

    protected override Vector2 UpdateAimInput(Quaternion rotation) =>
        _mode switch
        {
            TankPlayerControllerAIMode.AttackTargetPlayer => AimAtTargetPlayer(),
            TankPlayerControllerAIMode.MoveRandom => UpdateRandomDirection(
                ref _aimDirection,
                ref _nextAimDirectionUpdateTime,
                aimDirectionUpdateInterval
            ),
            _ => default,
        };

    private Vector2 MoveInVolume()
    {
        // Replaces a reached point before moving, because MoveToTargetPoint returns zero within
        // the same distance and the tank would otherwise stay there for good. If the new point is
        // also that close, this update gives no movement and the next one draws again.
        if (Vector2.DistanceSquared(position, targetPoint) < minPointDistance * minPointDistance)
            targetPoint = GetRandomPoint(moveVolume);
        return MoveToTargetPoint();
    }

    private Vector2 MoveToTargetPoint()
    {
        Vector2 way = targetPoint - position;
        if (way.LengthSquared() < minPointDistance * minPointDistance)
            return default;
        return _moveDirection = Maths.Normalize(way);
    }

    /// <summary>It waits when the player is far away, and closer to the point than it is itself.</summary>
    private bool IsTooFarAhead()
    {
        if (targetTank is not { } led)
            return false;
        bool isFar = Vector2.DistanceSquared(position, led.localPosition) > maxDistanceFromTargetPlayer * maxDistanceFromTargetPlayer;
        // Distance alone does not stop the tank; it must also be nearer to the point than the
        // player. With a limit of 10, the tank 5 from the point and the player 20, it waits. With
        // those two swapped it drives on, since it is the one behind.
        return isFar && Vector2.DistanceSquared(led.localPosition, targetPoint) > Vector2.DistanceSquared(position, targetPoint);
    }

    private Vector2 MoveToTargetPlayer()
    {
        if (targetTank is not { } attacked)
            return default;
        targetPoint = attacked.localPosition;
        Vector2 way = targetPoint - position;
        bool isClose = way.LengthSquared() < minPlayerDistance * minPlayerDistance;
        // Inside minPlayerDistance the way is reversed: with a minimum of 5, a target 3 to the
        // right gives (3, 0) and a move of (-1, 0). At exactly 5 it still approaches.
        return _moveDirection = Maths.Normalize(isClose ? -way : way);
    }

    private Vector2 AimAtTargetPlayer() =>
        targetTank is not { } attacked
            ? default
            : ProjectileIntersection.CalculateAimDirection(
                new(position, 0),
                attacked.transform.position,
                new(attacked.velocity, 0),
                default,
                projectileSpeed,
                0
            );

    /// <summary>
    /// Draws a new unit vector once the interval has passed and repeats the last one until then.
    /// The ref parameters let moving and aiming share this code with their own state. Sine is x, so
    /// an angle of 0 gives (0, 1) and a quarter turn (1, 0).
    /// </summary>
    private static Vector2 UpdateRandomDirection(ref Vector2 direction, ref double nextUpdateTime, float interval)
    {
        if (Time.time > nextUpdateTime)
        {
            nextUpdateTime = Time.time + interval;
            (float sin, float cos) = MathF.SinCos(Random.Range(0, MathF.Tau));
            direction = new(sin, cos);
        }
        return direction;
    }

    private bool UpdateRandomFiring()
    {
        if (Time.time > _nextFiringInputUpdateTime)
        {
            _nextFiringInputUpdateTime = Time.time + firingInputUpdateInterval;
            _firingInput = Random.Range(0, 2) == 0;
        }
        return _firingInput;
    }

    private static Vector2 GetRandomPoint(Rect volume)
    {
        float x = Random.Range(volume.x, volume.xMax);
        return new(x, Random.Range(volume.y, volume.yMax));
    }
}
