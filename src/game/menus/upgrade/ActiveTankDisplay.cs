/*
 * Keeps an avatar of the selected tank and lets it wander. A change of selection replaces the
 * avatar; each update then picks or continues a random turn of the driving direction and of the
 * turrets, moves avatarParent by what the avatar's movement returns, and copies that position to
 * cameraParent. Hull and turrets use the same scheme with separate timers: a start, a target, a
 * start time and a duration, blended by GetShare. Without an avatar, updates do nothing.
 */
using System.Numerics;

namespace Game;

/// <summary>Shows the selected tank in the menu. It drives about, and its surroundings keep up with it.</summary>
public sealed class ActiveTankDisplay : Component
{
    private const float widestTurretAngle = 70;

    /// <summary>Moved as a tank is.</summary>
    public Transform avatarParent = null!;

    /// <summary>What keeps up with the tank: the camera, and all that it shows.</summary>
    public Transform cameraParent = null!;

    // In seconds.
    public FloatRange moveDirectionUpdateInterval;
    /// <summary>
    /// Each turn begins at the previous target, so it joins on smoothly as long as the duration is
    /// no longer than the interval. With an interval of 4 and a duration of 1, the tank turns for
    /// one second and holds for three.
    /// </summary>
    public FloatRange moveDirectionDuration;
    public FloatRange turretRotationUpdateInterval;
    public FloatRange turretRotationDuration;

    /// <summary>In degrees per second.</summary>
    public float cameraParentRotationRate;

    /// <summary>Shows the tank's name.</summary>
    public Text? tankName;

    /// <summary>Shown while no tank is selected.</summary>
    public SceneObject? emptyStage;

    private Avatar.Tank? _avatar;
    private Vector2 _startingMoveDirection = Vector2.UnitY;
    private Vector2 _targetMoveDirection = Vector2.UnitY;
    private double _moveStartTime;
    private double _nextMoveTime;
    private float _moveDuration;
    private Quaternion _startingTurretRotation = Quaternion.Identity;
    private Quaternion _targetTurretRotation = Quaternion.Identity;
    private double _rotationStartTime;
    private double _nextRotationTime;
    private float _rotationDuration;

    protected override void OnStart()
    {
        Settings.Tank.onSelectedTankChanged += OnSelectedTankChanged;
        // Called directly for the tank that is already selected when the display starts.
        OnSelectedTankChanged(Settings.Tank.selectedSettings);
    }

    protected override void OnEnable() => avatarParent.sceneObject.SetActive(true);

    /// <summary>Other stages lie at the same place.</summary>
    protected override void OnDisable()
    {
        // The parent may already be destroyed when the scene is torn down.
        if (avatarParent != null)
            avatarParent.sceneObject.SetActive(false);
    }

    protected override void OnRemove() => Settings.Tank.onSelectedTankChanged -= OnSelectedTankChanged;

    protected override void OnUpdate()
    {
        if (_avatar == null)
            return;
        Drive(_avatar);
        TurnTurrets(_avatar);
        // Follows Drive, so the camera gets the position of this same update. Only the position is
        // copied, not the rotation.
        cameraParent.position = avatarParent.position;
        if (cameraParentRotationRate != 0)
            cameraParent.localRotation *= Euler.AboutZ(cameraParentRotationRate * Time.deltaTime);
    }

    private void OnSelectedTankChanged(Settings.Tank? tank)
    {
        SceneObject.Destroy(_avatar.OrNull()?.sceneObject);
        _avatar = tank == null ? null : DisplayedTank.Create(tank, avatarParent);
        if (tankName != null)
            tankName.text = tank?.displayName ?? "";
        emptyStage.OrNull()?.SetActive(tank == null);
    }

    private void Drive(Avatar.Tank avatar)
    {
        if (Time.time > _nextMoveTime)
        {
            _nextMoveTime = Time.time + Choose(moveDirectionUpdateInterval);
            _startingMoveDirection = _targetMoveDirection;
            // Sine comes first, so angle 0 points along +Y and a quarter turn along +X. The result
            // has length 1.
            var (sine, cosine) = MathF.SinCos(Random.Range(0, MathF.Tau));
            _targetMoveDirection = new(sine, cosine);
            _moveStartTime = Time.time;
            _moveDuration = Choose(moveDirectionDuration);
        }
        var direction = Turn(_startingMoveDirection, _targetMoveDirection, GetShare(_moveStartTime, _moveDuration));
        // The movement takes whole milliseconds: a frame of 0.0167 seconds is passed as 17.
        var way = avatar.movement.UpdateMovement(direction, (int)MathF.Round(Time.deltaTime * 1000));
        avatarParent.position += new Vector3(way, 0);
    }

    private void TurnTurrets(Avatar.Tank avatar)
    {
        if (Time.time > _nextRotationTime)
        {
            _nextRotationTime = Time.time + Choose(turretRotationUpdateInterval);
            _startingTurretRotation = _targetTurretRotation;
            // The limit is measured from the hull's heading at this moment: at 30 degrees the
            // target lies between -40 and 100. It is a world rotation, so the turrets don't turn
            // along with the hull afterwards.
            _targetTurretRotation = Euler.AboutZ(
                Euler.FromRotation(avatarParent.rotation).Z + Random.Range(-widestTurretAngle, widestTurretAngle)
            );
            _rotationStartTime = Time.time;
            _rotationDuration = Choose(turretRotationDuration);
        }
        var rotation = Quaternion.Lerp(_startingTurretRotation, _targetTurretRotation, GetShare(_rotationStartTime, _rotationDuration));
        foreach (var turret in avatar.turretTransforms)
            turret.rotation = rotation;
    }

    private static float Choose(FloatRange range) => range.Lerp(Random.Value());

    /// <summary>
    /// Runs from 0 to 1 and then stays there: with start 10 and duration 2, time 11 gives 0.5. A
    /// duration of 0 counts as finished, which avoids the division.
    /// </summary>
    private static float GetShare(double start, float duration) =>
        duration > 0 ? Math.Clamp((float)(Time.time - start) / duration, 0, 1) : 1;

    /// <summary>Spherical interpolation of two directions.</summary>
    private static Vector2 Turn(Vector2 from, Vector2 to, float share)
    {
        // Atan2 of cross and dot product gives the signed angle, so the turn takes the shorter
        // way. From (0, 1) to (1, 0) it is -90 degrees; a share of 0.5 gives about (0.71, 0.71).
        float angle = MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to)) * share;
        return Vector2.Transform(from, Matrix3x2.CreateRotation(angle));
    }
}
