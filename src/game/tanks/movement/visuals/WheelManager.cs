using System.Numerics;

namespace Game;

/// <summary>A wheel that rolls and may steer.</summary>
public sealed class WheelManagerWheel
{
    public Transform wheel = null!;

    /// <summary>At 0 it does not steer; negative values steer the opposite way.</summary>
    public float wheelAngleMultiplier = 1;
}

/// <summary>An axle that rolls but does not steer.</summary>
public sealed class WheelManagerAxle
{
    public Transform axle = null!;
}

/// <summary>Rolls and steers the wheels of an avatar as the tank drives.</summary>
public sealed class WheelManager : TankMovementVisual
{
    public float wheelDiameter = 0.5f;
    public List<WheelManagerWheel> wheels = [];
    public List<WheelManagerAxle> axles = [];

    private TankMovementTurnRadius _movement = null!;
    private float _wheelCircumference;
    private Quaternion _wheelRotation = Quaternion.Identity;
    private Pose _lastPose = Pose.identity;

    protected override void OnCreate()
    {
        _movement = GetComponent<TankMovementTurnRadius>()!;
        _wheelCircumference = wheelDiameter * MathF.PI;
    }

    /// <summary>Skipped for a wreck: it has no parent, and its tank may already be reused.</summary>
    private protected override void Follow()
    {
        if (_movement.transform == null || transform.parent == null)
            return;
        var pose = new Pose(_movement.transform);
        float way = _lastPose.ToLocal(pose.position).Y;
        _wheelRotation = Quaternion.Normalize(
            _wheelRotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, way / _wheelCircumference * MathF.Tau)
        );
        float steering = GetSteeringAngle(pose, way);
        foreach (var steered in wheels)
            steered.wheel.localRotation = Euler.AboutZ(steered.wheelAngleMultiplier * steering) * _wheelRotation;
        foreach (var turning in axles)
            turning.axle.localRotation = _wheelRotation;
        _lastPose = pose;
    }

    /// <summary>Steering angle of the arc that the tank drove; positive to the left.</summary>
    private float GetSteeringAngle(Pose pose, float way)
    {
        float angle = _lastPose.GetAngle(pose);
        if (Maths.Approximately(angle, 0) || Maths.Approximately(way, 0))
            return 0;
        float radius = way / (angle / 360) / (2 * MathF.PI);
        float steering = float.RadiansToDegrees(MathF.Atan((_movement.frontWheelPosition - _movement.backWheelPosition) / radius));
        var right = Vector3.Transform(Vector3.UnitX, _lastPose.rotation);
        var heading = Vector3.Transform(Vector3.UnitY, pose.rotation);
        return Vector3.Dot(right, heading) > 0 ? -steering : steering;
    }

    protected override void OnEditorDraw()
    {
        foreach (var steered in wheels)
            DrawDiameter(steered.wheel);
        foreach (var turning in axles)
            DrawDiameter(turning.axle);
    }

    private void DrawDiameter(Transform? wheel)
    {
        if (wheel == null)
            return;
        EditorView.space = wheel.worldMatrix;
        EditorView.color = Color.white;
        EditorView.DrawLine(new(0, -wheelDiameter / 2, 0), new(0, wheelDiameter / 2, 0));
    }
}
