namespace Game.TankComponents;

/// <summary>Lets conveyor belts move a tank.</summary>
public sealed class TankFloorMovementReceiverCollision : FloorMovementReceiverCollision<TankMovementCollision>;
