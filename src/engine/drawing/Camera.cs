using System.Numerics;

namespace Engine;

public enum CameraClear
{
    Nothing,
    Depth,
    Color,
}

/// <summary>A ray from a point in a direction.</summary>
public readonly record struct Ray(Vector3 origin, Vector3 direction);

/// <summary>A camera, which looks along its forward axis. All its mathematics works without a window.</summary>
public class Camera : Component
{
    internal static readonly List<Camera> active = [];

    /// <summary>Runs before this camera draws, so that listeners can change how things look for it.</summary>
    public static event Action<Camera>? onBeforeRender;

    public float fieldOfView = 32;
    public bool orthographic;

    /// <summary>Half the height of an orthographic view, in units.</summary>
    public float orthographicSize = 5;
    public float nearPlane = 0.3f;
    public float farPlane = 200;
    public float depth;
    public CameraClear clear = CameraClear.Color;
    public Color background = Color.black;

    /// <summary>Layer mask of what it draws.</summary>
    public int mask = -1;

    /// <summary>Width / height; 0 takes the window's.</summary>
    public float fixedAspect;

    /// <summary>The first active camera that clears the colour.</summary>
    public static Camera? main
    {
        get
        {
            foreach (var camera in active)
                if (camera.clear == CameraClear.Color)
                    return camera;
            return null;
        }
    }

    public float aspect
    {
        get => fixedAspect > 0 ? fixedAspect : Input.screenSize.X / Math.Max(1, Input.screenSize.Y);
        set => fixedAspect = value;
    }

    /// <summary>The view matrix, with depth growing forwards.</summary>
    public Matrix4x4 worldToCamera
    {
        get
        {
            Matrix4x4.Invert(transform.worldMatrix, out var inverse);
            return inverse;
        }
    }

    /// <summary>From view space, where the camera looks along negative z, to the world.</summary>
    public Matrix4x4 cameraToWorld => Matrix4x4.CreateScale(1, 1, -1) * transform.worldMatrix;

    /// <summary>The projection matrix, with depth from 0 to 1.</summary>
    public Matrix4x4 projection =>
        orthographic
            ? Matrix4x4.CreateOrthographicLeftHanded(2 * orthographicSize * aspect, 2 * orthographicSize, nearPlane, farPlane)
            : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(float.DegreesToRadians(fieldOfView), aspect, nearPlane, farPlane);

    /// <summary>From world to viewport: x and y from 0 to 1 from the lower left corner, z the distance forwards.</summary>
    public Vector3 ToViewport(Vector3 world)
    {
        var eye = Vector3.Transform(world, worldToCamera);
        var clip = Vector4.Transform(new Vector4(eye, 1), projection);
        float scale = clip.W == 0 ? 0 : 0.5f / clip.W;
        return new(clip.X * scale + 0.5f, clip.Y * scale + 0.5f, eye.Z);
    }

    /// <summary>From viewport (x and y from 0 to 1, z the distance forwards) to world.</summary>
    public Vector3 ToWorld(Vector3 viewport)
    {
        float halfHeight = orthographic ? orthographicSize : viewport.Z * MathF.Tan(float.DegreesToRadians(fieldOfView / 2));
        var eye = new Vector3((viewport.X * 2 - 1) * halfHeight * aspect, (viewport.Y * 2 - 1) * halfHeight, viewport.Z);
        return Vector3.Transform(eye, transform.worldMatrix);
    }

    public Ray Ray(Vector2 viewport)
    {
        var near = ToWorld(new(viewport, nearPlane));
        return new(near, Vector3.Normalize(ToWorld(new(viewport, nearPlane + 1)) - near));
    }

    public void CopyFrom(Camera other)
    {
        fieldOfView = other.fieldOfView;
        orthographic = other.orthographic;
        orthographicSize = other.orthographicSize;
        nearPlane = other.nearPlane;
        farPlane = other.farPlane;
        depth = other.depth;
        clear = other.clear;
        background = other.background;
        mask = other.mask;
        fixedAspect = other.fixedAspect;
    }

    protected internal override void OnEnable() => active.Add(this);

    protected internal override void OnDisable() => active.Remove(this);

    internal static void RaiseBeforeRender(Camera camera) => onBeforeRender?.Invoke(camera);
}
