namespace Game.Settings;

/// <summary>How a tank gains and loses speed. No time and no exponent may be 0.</summary>
public sealed class Acceleration : Asset
{
    public float timeToMaxVelocity = 1;
    public float timeToZeroVelocity = 1;

    /// <summary>1 changes the speed evenly, 2 begins softly, less than 1 begins hard.</summary>
    public float accelerationExponent = 1;
    public float decelerationExponent = 1;
}

/// <summary>How long a tank drifts sideways when it turns at speed.</summary>
public abstract class Slippage : Asset
{
    /// <summary>The largest drift, by the tank's top speed.</summary>
    public float maximumSlippageVelocityRatio;
    public float timeToZeroSlippageVelocity = 1;
    public float slippageVelocityExponent = 1;
}

/// <summary>How treads share their force between driving and turning.</summary>
public sealed class Treads : Slippage
{
    /// <summary>What part of the force drives on, by the degrees between where the tank heads and where it shall go.</summary>
    public AnimationCurve turningVelocityRatioCurve = new();
}

/// <summary>How far wheels are turned in.</summary>
public sealed class TurnRadius : Slippage
{
    /// <summary>Degrees of the front wheels, by the degrees between where the tank heads and where it shall go.</summary>
    public AnimationCurve turnAngleMappingCurve = new();
}

/// <summary>What wheels and treads throw up.</summary>
public sealed class MovementParticles : Asset
{
    public ParticleSystem? particleSystem;
}

/// <summary>What wheels and treads leave on the floor.</summary>
public sealed class MovementTrails : Asset
{
    public TrailRenderer? trailRenderer;
}
