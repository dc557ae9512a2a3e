using System.Numerics;

namespace Game;

/// <summary>
/// Turns the player's input into velocity and rotation, one simulation step at a time. Prediction replays steps after every reply
/// of the server, so a step must be deterministic: it may use only the tank's state and its parameters.
/// </summary>
public abstract class TankMovement : Component
{
    public Settings.Acceleration accelerationSettings = null!;

    /// <summary>The transform of the tank, not of the avatar.</summary>
    public new Transform transform { get; set; } = null!;
    public TankComponents.Stats stats { get; set; } = null!;

    /// <summary>World space, in units per second.</summary>
    public Vector2 velocity { get; set; }

    /// <summary>In the step that is simulated.</summary>
    private protected float maxVelocity { get; private set; }
    private protected Vector2 heading => transform.up.AsVector2();
    private protected Vector2 right => transform.right.AsVector2();

    /// <summary>Simulates one step. Rotates the tank and returns the distance to move, which the caller applies.</summary>
    /// <param name="moveInput">World-space direction. Its length is ignored; zero makes the tank slow down.</param>
    /// <param name="topSpeed">The maximum velocity at the time of the step; null for that of the stats.</param>
    public Vector2 UpdateMovement(Vector2 moveInput, int deltaTimeMS, float? topSpeed = null)
    {
        if (deltaTimeMS == 0)
            return Vector2.Zero;
        maxVelocity = topSpeed ?? stats.maxVelocity;
        if (maxVelocity > 0)
            return moveInput.IsNearlyZero() ? RollOut(deltaTimeMS * 0.001f) : Drive(Vector2.Normalize(moveInput), deltaTimeMS * 0.001f);
        velocity = Vector2.Zero; // stunned
        return Vector2.Zero;
    }

    private protected abstract Vector2 Drive(Vector2 direction, float deltaTime);
    private protected abstract Vector2 RollOut(float deltaTime);

    /// <param name="force">Share of the full acceleration.</param>
    private protected float Accelerate(float speed, float force, float deltaTime)
    {
        float progress = Power(speed / maxVelocity, 1 / accelerationSettings.accelerationExponent);
        progress = MathF.Min(progress + force * deltaTime / accelerationSettings.timeToMaxVelocity, 1);
        return Power(progress, accelerationSettings.accelerationExponent) * maxVelocity;
    }

    private protected float Decelerate(float speed, float deltaTime) =>
        Settle(speed, maxVelocity, deltaTime / accelerationSettings.timeToZeroVelocity, accelerationSettings.decelerationExponent);

    /// <summary>Reduces a speed towards 0 along the deceleration curve.</summary>
    private protected static float Settle(float speed, float maximum, float progress, float exponent)
    {
        float left = MathF.Max(MathF.Pow(MathF.Abs(speed) / maximum, 1 / exponent) - progress, 0);
        return MathF.CopySign(MathF.Pow(left, exponent) * maximum, speed);
    }

    /// <summary>Keeps the sign, as a tank may move backwards.</summary>
    private protected static float Power(float value, float exponent) => MathF.CopySign(MathF.Pow(MathF.Abs(value), exponent), value);

    private protected void Turn(float degrees) => transform.rotation = Quaternion.Normalize(transform.rotation * Euler.AboutZ(degrees));

    /// <summary>Unsigned angle between the heading and the direction, in degrees.</summary>
    private protected float GetAngle(Vector2 direction) =>
        float.RadiansToDegrees(MathF.Atan2(MathF.Abs(Vector2.Dot(right, direction)), Vector2.Dot(heading, direction)));

    /// <summary>-1 to turn right, 1 to turn left. Straight behind counts as left.</summary>
    private protected float GetSide(Vector2 direction) => Vector2.Dot(direction, right) > 0 ? -1 : 1;
}

/// <summary>Movement with drift: the tank keeps sliding sideways for a moment after a turn.</summary>
public abstract class TankMovementWithSlippage : TankMovement
{
    private protected abstract Settings.Slippage slippage { get; }

    /// <summary>Combines the forward speed with the remaining drift.</summary>
    private protected void SetVelocity(float forward, float deltaTime) => velocity = right * GetDrift(deltaTime) + heading * forward;

    private protected float forwardVelocity => Vector2.Dot(velocity, heading);

    private protected float GetDrift(float deltaTime)
    {
        float maximum = maxVelocity * slippage.maximumSlippageVelocityRatio;
        return maximum > 0
            ? Settle(
                Vector2.Dot(velocity, right),
                maximum,
                deltaTime / slippage.timeToZeroSlippageVelocity,
                slippage.slippageVelocityExponent
            )
            : 0;
    }
}
