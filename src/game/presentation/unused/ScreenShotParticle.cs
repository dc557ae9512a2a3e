namespace Game;

/// <summary>Marks particles that stand in a scene for its screenshots.</summary>
public sealed class ScreenShotParticle : Component;
