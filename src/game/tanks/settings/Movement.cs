namespace Game.Settings;

/// <summary>How a tank accelerates and slows down. Times and exponents must not be 0.</summary>
public sealed class Acceleration : Asset
{
    public float timeToMaxVelocity = 1;
    public float timeToZeroVelocity = 1;

    /// <summary>1 is linear, above 1 starts gently, below 1 starts abruptly.</summary>
    public float accelerationExponent = 1;
    public float decelerationExponent = 1;
}

/// <summary>How a tank drifts sideways when it turns at speed.</summary>
public abstract class Slippage : Asset
{
    /// <summary>Maximum drift, as a share of the top speed.</summary>
    public float maximumSlippageVelocityRatio;
    public float timeToZeroSlippageVelocity = 1;
    public float slippageVelocityExponent = 1;
}

/// <summary>How treads divide their force between driving and turning.</summary>
public sealed class Treads : Slippage
{
    /// <summary>Share of the acceleration while turning, by the angle in degrees between heading and input direction.</summary>
    public AnimationCurve turningVelocityRatioCurve = new();
}

/// <summary>How far the front wheels steer.</summary>
public sealed class TurnRadius : Slippage
{
    /// <summary>Steering angle in degrees, by the angle in degrees between heading and input direction.</summary>
    public AnimationCurve turnAngleMappingCurve = new();
}

/// <summary>Dust thrown up by wheels and treads.</summary>
public sealed class MovementParticles : Asset
{
    public ParticleSystem? particleSystem;
}

/// <summary>Tracks left by wheels and treads.</summary>
public sealed class MovementTrails : Asset
{
    public TrailRenderer? trailRenderer;
}
