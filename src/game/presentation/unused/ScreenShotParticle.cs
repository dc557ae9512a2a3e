namespace Game;

/// <summary>Marks particles that stand in a scene for its screenshots.</summary>
public sealed class ScreenShotParticle : Component;

/// <summary>Settings for such a scene. The game itself does not read them.</summary>
public sealed class MySettings
{
    public float particlesRate = 100;
}
