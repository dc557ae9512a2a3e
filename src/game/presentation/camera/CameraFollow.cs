using System.Numerics;

namespace Game;

/// <summary>
/// Keeps a camera above its target. Runs late in each frame, after the target has moved. The target's speed selects a value from
/// each range. There is no smoothing; the target provides smooth values.
/// </summary>
[CallOrder(late: 70)]
public sealed class CameraFollow : Component
{
    private const float narrowestAspect = 0.5f;
    private const float widestAspect = 2.15f;
    private const float cornerRadius = 0.5f; // of the markers in the editor view

    /// <summary>On this object or a child.</summary>
    public Camera camera = null!;

    // Each value range is followed by its speed range: the value goes from minimum to maximum as the speed does.
    public Vector3Range targetRotationRange;
    public FloatRange targetRotationVelocityRange;

    /// <summary>Look-ahead in units, in the target's direction of movement.</summary>
    public FloatRange targetLeadTimeRange;
    public FloatRange targetLeadVelocityRange;

    /// <summary>Visible distance around the target, as a multiple of its radius.</summary>
    public FloatRange targetRadiusScaleRange = new(1, 1);
    public FloatRange targetRadiusVelocityRange;

    /// <summary>0 centres the target on the screen; 1 centres the visible ground instead.</summary>
    public float centerPercentage;

    public ICameraFollowTarget? target { get; set; }

    private static readonly Vector2[] _viewportCorners = [new(0, 1), new(1, 1), new(1, 0), new(0, 0)];

    private Transform _cameraTransform = null!;
    private readonly Vector2[] _boundsPositions = new Vector2[_viewportCorners.Length]; // of the visible ground, relative to the target

    protected override void OnCreate() => _cameraTransform = camera.transform;

    protected override void OnLateUpdate()
    {
        if (target is not { } followed || followed.IsGone())
            return;
        float speed = followed.cameraFollowVelocity.Length();
        transform.rotation = Euler.ToRotation(targetRotationRange.Lerp(targetRotationVelocityRange.InverseLerp(speed)));
        var focus = GetFocus(followed, speed);
        var offset = -Vector3.Transform(Vector3.UnitZ, transform.rotation) * GetDistance(followed, speed);
        FindBounds(offset, focus.Z);
        transform.position = focus + offset - new Vector3(Polygon.FindCentroid(_boundsPositions), 0) * centerPercentage;
    }

    private Vector3 GetFocus(ICameraFollowTarget followed, float speed)
    {
        var way = Maths.Approximately(speed, 0) ? default : followed.cameraFollowVelocity / speed;
        return followed.cameraFollowPosition + way * targetLeadTimeRange.Lerp(targetLeadVelocityRange.InverseLerp(speed));
    }

    /// <summary>
    /// Distance at which the radius fits on the screen, in portrait format too. A very wide screen, as one of 21:9, is closer,
    /// or tanks would appear within its upper corners: the server tells of them 24 units around, and a moment late. So is a very narrow
    /// one, which would also see beyond the camera's far plane.
    /// </summary>
    private float GetDistance(ICameraFollowTarget followed, float speed)
    {
        float radius = followed.cameraFollowRadius * targetRadiusScaleRange.Lerp(targetRadiusVelocityRange.InverseLerp(speed));
        float tangent = MathF.Tan(float.DegreesToRadians(camera.fieldOfView * 0.5f)) * Math.Clamp(camera.aspect, narrowestAspect, 1);
        return radius / MathF.Sin(MathF.Atan(tangent)) * MathF.Min(widestAspect / camera.aspect, 1);
    }

    private void FindBounds(Vector3 eye, float ground)
    {
        Matrix4x4.Invert(_cameraTransform.worldMatrix, out var worldToCamera);
        var rigToCamera = transform.worldMatrix * worldToCamera; // without the camera shake
        for (int i = 0; i < _viewportCorners.Length; i++)
        {
            var direction = Vector3.TransformNormal(camera.Ray(_viewportCorners[i]).direction, rigToCamera);
            float distance = Maths.Approximately(direction.Z, 0) ? 0 : (ground - eye.Z) / direction.Z;
            var hit = eye + direction * distance;
            _boundsPositions[i] = hit.AsVector2();
        }
    }

    protected override void OnEditorDraw()
    {
        if (target is not { } followed || followed.IsGone())
            return;
        float speed = followed.cameraFollowVelocity.Length();
        var focus = GetFocus(followed, speed);
        EditorView.color = new(1, 0, 0);
        EditorView.DrawSphere(
            focus,
            followed.cameraFollowRadius * targetRadiusScaleRange.Lerp(targetRadiusVelocityRange.InverseLerp(speed))
        );
        for (int i = 0; i < _boundsPositions.Length; i++)
        {
            var corner = GetCorner(focus, i);
            EditorView.DrawSphere(corner, cornerRadius);
            EditorView.DrawLine(corner, GetCorner(focus, (i + 1) % _boundsPositions.Length));
        }
        EditorView.DrawSphere(focus with { Z = 0 } + new Vector3(Polygon.FindCentroid(_boundsPositions), 0), cornerRadius);
    }

    private Vector3 GetCorner(Vector3 focus, int corner) =>
        new(focus.X + _boundsPositions[corner].X, focus.Y + _boundsPositions[corner].Y, 0);
}
