namespace Game.TankComponents;

/// <summary>Lets conveyor belts push a tank once a frame. No template has it: a player's tank asks the belts in each of its steps.</summary>
public sealed class TankFloorMovementReceiverCollision : FloorMovementReceiverCollision<TankMovementCollision>;
