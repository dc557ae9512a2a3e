using System.Numerics;

namespace Game;

public enum BillboardAxis
{
    /// <summary>Faces the camera freely.</summary>
    All,

    /// <summary>Turns only about its own right axis.</summary>
    X,

    /// <summary>Turns only about its own up axis.</summary>
    Y,
}

/// <summary>
/// Turns a flat picture towards the camera. <see cref="BillboardManager"/> does so for all of them once a frame. The game does not use it.
/// </summary>
public sealed class Billboard : Component
{
    public BillboardAxis axis;

    /// <summary>A further rotation after facing the camera, in degrees.</summary>
    public Vector3 facingOffset;
    public bool useLocalPositionOffset;

    /// <summary>How far it stands along its forward axis from its parent.</summary>
    public float localPositionOffset;

    public Vector3 position => transform.position;

    internal readonly LinkedListNode<Billboard> node;

    private BillboardManager? _manager;
    private Quaternion _rotationOffset;

    public Billboard() => node = new(this);

    /// <param name="cameraDirection">From the billboard to the camera; for an orthographic camera, its viewing direction.</param>
    public void UpdateCameraDirection(Vector3 cameraDirection)
    {
        Vector3 right = transform.right,
            up = transform.up;
        var (forward, newUp) = axis switch
        {
            BillboardAxis.X => (Vector3.Cross(Vector3.Cross(right, cameraDirection), right), Vector3.Cross(right, cameraDirection)),
            BillboardAxis.Y => (Vector3.Cross(Vector3.Cross(up, cameraDirection), up), up),
            _ => (cameraDirection, up),
        };
        transform.rotation = Euler.LookAlong(forward, newUp) * _rotationOffset;
        if (useLocalPositionOffset)
            transform.localPosition = transform.forward * localPositionOffset;
    }

    protected override void OnCreate() => _rotationOffset = Euler.ToRotation(facingOffset);

    protected override void OnEnable()
    {
        _manager = BillboardManager.instance;
        _manager?.AddBillboard(this);
    }

    /// <summary>Does not ask for the instance, which would create a new manager while the scene closes.</summary>
    protected override void OnDisable() => _manager?.RemoveBillboard(this);
}
