namespace Game.Drops;

/// <summary>A reward that takes one of a player's few slots, and time to open.</summary>
public sealed class Chest : Drop<Chest>;
