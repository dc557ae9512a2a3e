using System.Numerics;

namespace Game;

/// <summary>A tank's position and rotation at some time, recorded for lag compensation.</summary>
public sealed class TankRecordedMovementState : RecordedState<TankRecordedMovementState>
{
    public Vector3 position;
    public Quaternion rotation;
    public Vector2 velocity;
}
