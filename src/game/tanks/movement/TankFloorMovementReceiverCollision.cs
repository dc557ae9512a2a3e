namespace Game.TankComponents;

/// <summary>Lets belts carry a tank.</summary>
public sealed class TankFloorMovementReceiverCollision : FloorMovementReceiverCollision<TankMovementCollision>;
