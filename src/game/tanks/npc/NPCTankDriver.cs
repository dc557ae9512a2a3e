using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// Drives a computer tank on the authority. While it sees nobody, it walks about in its area and looks round. It attacks
/// the first player's tank that comes near, and keeps firing at it from some distance, never at rest.
/// </summary>
internal sealed class NPCTankDriver(NPCTank tank, TankCollectionTrigger nearbyTanks)
{
    /// <summary>The tank that it attacks.</summary>
    public Tank? target;

    private Vector2 _moveDirection;
    private float _moveDistance; // left of the walk
    private double _nextMoveTime;
    private float _turretRotationDistance; // degrees left
    private float _turretRotationDirection; // 1 to the left, -1 to the right
    private double _nextTurretRotationTime;
    private Vector2 _targetOffsetPosition; // from where it would stand if it stood still
    private double _nextTargetOffsetTime;

    private Settings.NPCTank settings => tank.settings!;
    private NPCTankArea area => tank.area!;

    /// <summary>For a new life, in which nothing is begun yet.</summary>
    public void Reset()
    {
        target = null;
        _moveDistance = 0;
        _turretRotationDistance = 0;
        _targetOffsetPosition = default;
        _nextMoveTime = _nextTurretRotationTime = _nextTargetOffsetTime = 0;
    }

    public void Update()
    {
        if (target == null)
            FindTarget();
        if (target != null)
            UpdateTarget(target);
        else
            UpdateIdle();
    }

    private void FindTarget()
    {
        nearbyTanks.PurgeEmptyTanks();
        if (nearbyTanks.tanks.Count > 0)
            target = nearbyTanks.tanks[0];
    }

    public void OnAttacked(PlayerTank attacker)
    {
        float distance = settings.targetDisengageDistance;
        if (Vector2.DistanceSquared(attacker.localPosition, tank.localPosition) < distance * distance)
            target = attacker;
    }

    // Nobody is near.

    private void UpdateIdle()
    {
        if (!IsOver(_moveDistance))
            Walk();
        else if (_nextMoveTime <= Time.time)
            ChooseWalk();
        if (!IsOver(_turretRotationDistance))
            LookRound();
        else if (_nextTurretRotationTime <= Time.time)
            ChooseLook();
    }

    private static bool IsOver(float left) => left <= 0 || Maths.Approximately(left, 0);

    private void ChooseWalk()
    {
        var way = area.GetRandomIdlePoint() - tank.localPosition;
        _moveDistance = way.Length();
        _moveDirection = Maths.Normalize(way);
    }

    private void Walk()
    {
        float step = MathF.Min(tank.stats.maxVelocity * Time.deltaTime, _moveDistance);
        _moveDistance -= step;
        Move(_moveDirection, step);
        if (IsOver(_moveDistance))
            _nextMoveTime = Time.time + settings.idleMovementInterval.Lerp(Random.Value());
    }

    private void ChooseLook()
    {
        _turretRotationDistance = settings.idleTurretRotationRange.Lerp(Random.Value());
        _turretRotationDirection = Random.Range(0, 2) == 1 ? 1 : -1;
    }

    private void LookRound()
    {
        float step = MathF.Min(settings.idleTurretRotationSpeed * Time.deltaTime, _turretRotationDistance);
        _turretRotationDistance -= step;
        UpdateWeapons(Vector2.UnitY.OffsetDirection(tank.weaponCollection.aimRotation + step * _turretRotationDirection), firing: false);
        if (IsOver(_turretRotationDistance))
            _nextTurretRotationTime = Time.time + settings.idleTurretRotationInterval.Lerp(Random.Value());
    }

    // Somebody is.

    private void UpdateTarget(Tank enemy)
    {
        var way = enemy.localPosition - tank.localPosition;
        if (way.Length() > settings.targetDisengageDistance || enemy.destroyed)
        {
            // The walk before led on from another place.
            target = null;
            _moveDistance = 0;
            return;
        }
        Approach(area.ClampPosition(enemy.localPosition - GetDirection(way) * settings.desiredTargetDistance));
        if (_nextTargetOffsetTime <= Time.time)
            UpdateTargetOffset();
        UpdateWeapons(GetAim(enemy), firing: true);
    }

    private void Approach(Vector2 place)
    {
        var way = area.ClampPosition(place + _targetOffsetPosition) - tank.localPosition;
        float distance = way.Length(),
            step = tank.stats.maxVelocity * Time.deltaTime;
        if (distance <= step)
            UpdateTargetOffset();
        Move(GetDirection(way), MathF.Min(distance, step));
    }

    private void UpdateTargetOffset()
    {
        _targetOffsetPosition =
            Vector2.UnitY.OffsetDirection(Random.Range(0f, 360f)) * settings.desiredTargetOffsetRadius.Lerp(Random.Value());
        _nextTargetOffsetTime = Time.time + settings.desiredTargetOffsetInterval.Lerp(Random.Value());
    }

    /// <summary>To where the target will be when the shot gets there.</summary>
    private Vector2 GetAim(Tank enemy) =>
        ProjectileIntersection.CalculateAimDirection(
            tank.transform.position,
            enemy.transform.position,
            new(enemy.velocity, 0),
            targetAcceleration: default,
            settings.projectileVelocity,
            projectileAcceleration: 0
        );

    private static Vector2 GetDirection(Vector2 way) =>
        Maths.Normalize(way) is var direction && direction != default ? direction : Vector2.UnitY;

    /// <summary>No wall stops it: its area has none. It faces where it drives.</summary>
    private void Move(Vector2 direction, float distance)
    {
        tank.transform.position += new Vector3(direction * distance, 0);
        if (direction != default)
            tank.transform.rotation = direction.ToRotation();
    }

    private void UpdateWeapons(Vector2 aim, bool firing) =>
        tank.weaponCollection.UpdateInput(aim, firing, Maths.RoundToInt(Time.deltaTime * 1000), replay: false);
}
