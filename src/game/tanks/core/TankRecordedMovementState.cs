using System.Numerics;

namespace Game;

/// <summary>Where a tank stood at some moment.</summary>
public sealed class TankRecordedMovementState : RecordedState<TankRecordedMovementState>
{
    public Vector3 position;
    public Quaternion rotation;
    public Vector2 velocity;
}
