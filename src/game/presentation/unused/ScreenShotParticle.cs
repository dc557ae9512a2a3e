namespace Game;

/// <summary>Marks particles that stand in a scene for its screenshots. The game does not use it.</summary>
public sealed class ScreenShotParticle : Component;
