namespace Engine;

/// <summary>Marks the root of one moving thing: triggers and colliders below the same Body ignore each other.</summary>
public sealed class Body : Component;
