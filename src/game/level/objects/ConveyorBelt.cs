using System.Numerics;

namespace Game;

/// <summary>Carries the tanks on it along, forwards on its object. A switch can change its speed or turn it round.</summary>
public sealed class ConveyorBelt : StaticActivateableObject
{
    /// <summary>Units a second while it is switched off; below 0 backwards.</summary>
    public float inactiveSpeed;

    /// <summary>Units a second while it is switched on; below 0 backwards.</summary>
    public float activeSpeed;

    /// <summary>Nothing reads it: the belt's mesh is a part of its template.</summary>
    public float meshHeight = 0.05f;

    /// <summary>How far the arrows move for each unit.</summary>
    public float uvScrollScale = 1;

    private static readonly int _scrollRatePropertyId = ShaderProperty.GetId("_ScrollRate");
    private static readonly List<ConveyorBelt> _conveyorBelts = [];

    private readonly List<FloorMovementReceiverCollision> _receivers = [];
    private readonly PropertyBlock _beltMaterialPropertyBlock = new();
    private Collider _collider = null!;
    private MeshRenderer? _beltRenderer;
    private Vector2 _movementDirection;
    private float _currentSpeed;

    // Called by the match.

    public static void OnNetworkWorldCreated() => Scenes.FindAll(_conveyorBelts);

    public static new void OnNetworkWorldDestroyed() => _conveyorBelts.Clear();

    /// <summary>
    /// Adds the belts under a player's tank, right before one of its steps. Client and server do so for each input at the tank's very
    /// place, so that they agree at the ends of a belt, however many inputs arrive in one frame.
    /// </summary>
    /// <param name="time">When the authority processes the input.</param>
    public static void AddFloorMovement(IFloorMovementReceiver receiver, Collider collider, NetworkTime time)
    {
        var (min, max) = collider.bounds;
        foreach (var belt in _conveyorBelts)
            if (belt.IsNear(min, max) && Physics.Distance(belt._collider, collider, out float distance) && distance <= 0)
                receiver.AddFloorMovement(belt._movementDirection * belt.GetSpeed(belt.IsActiveAt(time)));
    }

    private bool IsNear(Vector2 min, Vector2 max)
    {
        var own = _collider.bounds;
        return min.X <= own.max.X && max.X >= own.min.X && min.Y <= own.max.Y && max.Y >= own.min.Y;
    }

    /// <summary>
    /// Moves everything with a <see cref="FloorMovementReceiverCollision"/>. Nothing in today's content has one: tanks ask the belts in each
    /// step.
    /// </summary>
    public static void UpdateConveyorBelts()
    {
        foreach (var belt in _conveyorBelts)
            if (belt._receivers.Count > 0)
                belt.UpdateConveyorBelt();
    }

    private void UpdateConveyorBelt()
    {
        _receivers.RemoveAll(static receiver => receiver == null || !receiver.sceneObject.activeInHierarchy);
        foreach (var receiver in _receivers)
            receiver.AddFloorMovement(_movementDirection * _currentSpeed);
    }

    protected override void OnCreate()
    {
        _collider = GetComponent<Collider>()!;
        _beltRenderer = GetComponent<MeshRenderer>();
        _movementDirection = Vector3.TransformNormal(Vector3.UnitY, transform.worldMatrix).AsVector2();
        base.OnCreate();
    }

    protected override void OnColliderEnter(Collider other)
    {
        if (other.GetComponent<FloorMovementReceiverCollision>() is { } receiver && !_receivers.Contains(receiver))
            _receivers.Add(receiver);
    }

    protected override void OnColliderExit(Collider other)
    {
        if (other.GetComponent<FloorMovementReceiverCollision>() is { } receiver)
            _receivers.Remove(receiver);
    }

    protected override void RefreshActiveState()
    {
        base.RefreshActiveState();
        _currentSpeed = GetSpeed(active);
        if (_beltRenderer == null)
            return;
        float way = _currentSpeed < 0 ? -1 : 1;
        _beltMaterialPropertyBlock.SetVector(_scrollRatePropertyId, new(0, -_currentSpeed * uvScrollScale, 1, way));
        _beltRenderer.SetPropertyBlock(_beltMaterialPropertyBlock);
    }

    private float GetSpeed(bool active) => active ? activeSpeed : inactiveSpeed;

    protected override void OnActivate(TankPlayer.TankPlayerReference player) { }

    protected override void OnDeactivate(TankPlayer.TankPlayerReference player) { }
}
