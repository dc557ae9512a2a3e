namespace Engine;

/// <summary>Marks one thing that moves as a whole: its colliders never touch its own triggers.</summary>
public sealed class Body : Component;
