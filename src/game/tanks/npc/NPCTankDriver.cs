using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// The AI of an NPC tank, run by the authority. Without a target it patrols its area and looks around. It attacks the first
/// player's tank that comes near, and keeps moving and firing at some distance from it.
/// </summary>
internal sealed class NPCTankDriver(NPCTank tank, TankCollectionTrigger nearbyTanks)
{
    /// <summary>The tank under attack, or null.</summary>
    public Tank? target;

    private Vector2 _moveDirection;
    private float _moveDistance; // distance left of the current move
    private double _nextMoveTime;
    private float _turretRotationDistance; // in degrees, left of the current turn
    private float _turretRotationDirection; // 1 to the left, -1 to the right
    private double _nextTurretRotationTime;
    private Vector2 _targetOffsetPosition; // relative to the ideal position near the target
    private double _nextTargetOffsetTime;

    private Settings.NPCTank settings => tank.settings!;
    private NPCTankArea area => tank.area!;

    /// <summary>Called when the tank spawns.</summary>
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

    // Without a target.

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

    // With a target.

    private void UpdateTarget(Tank enemy)
    {
        var way = enemy.localPosition - tank.localPosition;
        if (way.Length() > settings.targetDisengageDistance || enemy.destroyed)
        {
            // The old move started from another position.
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

    /// <summary>Aims ahead of a moving target.</summary>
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

    /// <summary>Needs no collision test, as its area has no walls. The tank faces its direction.</summary>
    private void Move(Vector2 direction, float distance)
    {
        tank.transform.position += new Vector3(direction * distance, 0);
        if (direction != default)
            tank.transform.rotation = direction.ToRotation();
    }

    private void UpdateWeapons(Vector2 aim, bool firing) =>
        tank.weaponCollection.UpdateInput(aim, firing, Maths.RoundToInt(Time.deltaTime * 1000), replay: false);
}
