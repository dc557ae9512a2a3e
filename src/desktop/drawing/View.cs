using System.Numerics;

namespace Desktop;

/// <summary>A camera's position, axes, matrix and layers for one frame.</summary>
internal readonly struct View
{
    public readonly Vector3 eye;
    public readonly Vector3 right;
    public readonly Vector3 up;
    public readonly Vector3 forward;

    /// <summary>World to clip space, with depth from 0 to 1.</summary>
    public readonly Matrix4x4 worldToClip;
    public readonly int layers;

    public View(Camera camera)
    {
        var transform = camera.transform;
        eye = transform.position;
        right = transform.right;
        up = transform.up;
        forward = transform.forward;
        worldToClip = camera.worldToCamera * camera.projection;
        layers = camera.mask;
    }

    public View(Portrait portrait)
    {
        const float near = 1,
            far = 200;
        var turn = Matrix4x4.CreateRotationX(float.DegreesToRadians(-portrait.tilt));
        right = new(turn.M11, turn.M12, turn.M13);
        up = new(turn.M21, turn.M22, turn.M23);
        forward = new(turn.M31, turn.M32, turn.M33);
        float angle = float.DegreesToRadians(portrait.fieldOfView);
        eye = portrait.middle - forward * (portrait.reach / MathF.Tan(angle / 2));
        turn.Translation = eye;
        Matrix4x4.Invert(turn, out var toEye);
        worldToClip = toEye * Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(angle, portrait.width / (float)portrait.height, near, far);
        layers = -1;
    }

    /// <summary>Where the view's centre meets the floor; the camera's own position when it looks along the floor.</summary>
    public Vector3 middleOfFloor
    {
        get
        {
            const float farthest = 60;
            float way = MathF.Abs(forward.Z) < 0.01f ? 0 : -eye.Z / forward.Z;
            return eye + forward * Math.Clamp(way, 0, farthest);
        }
    }
}
