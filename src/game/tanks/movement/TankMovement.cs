using System.Numerics;

namespace Game;

/// <summary>
/// How a tank drives: turns what the player asks for into speed, heading and the way of one step. The owner repeats its
/// steps after every answer of the server, so a step may depend on nothing but the tank's own state and what is handed over.
/// </summary>
public abstract class TankMovement : Component
{
    public Settings.Acceleration accelerationSettings = null!;

    /// <summary>The tank's, not the avatar's.</summary>
    public new Transform transform { get; set; } = null!;
    public TankComponents.Stats stats { get; set; } = null!;

    /// <summary>Units a second, in the world.</summary>
    public Vector2 velocity { get; set; }

    private protected float maxVelocity => stats.maxVelocity;
    private protected Vector2 heading => ToPlane(transform.up);
    private protected Vector2 right => ToPlane(transform.right);

    /// <summary>One step. Turns the tank, and returns the way that the caller moves it.</summary>
    /// <param name="moveInput">Where to go, in the world; only its direction counts. Zero lets the tank roll out.</param>
    public Vector2 UpdateMovement(Vector2 moveInput, int deltaTimeMS)
    {
        if (deltaTimeMS == 0)
            return Vector2.Zero;
        if (maxVelocity > 0)
            return moveInput.IsNearlyZero() ? RollOut(deltaTimeMS * 0.001f) : Drive(Vector2.Normalize(moveInput), deltaTimeMS * 0.001f);
        velocity = Vector2.Zero; // stunned
        return Vector2.Zero;
    }

    private protected abstract Vector2 Drive(Vector2 direction, float deltaTime);
    private protected abstract Vector2 RollOut(float deltaTime);

    /// <param name="force">What part of the tank's force goes into it.</param>
    private protected float Accelerate(float speed, float force, float deltaTime)
    {
        float progress = Power(speed / maxVelocity, 1 / accelerationSettings.accelerationExponent);
        progress = MathF.Min(progress + force * deltaTime / accelerationSettings.timeToMaxVelocity, 1);
        return Power(progress, accelerationSettings.accelerationExponent) * maxVelocity;
    }

    private protected float Decelerate(float speed, float deltaTime) =>
        Settle(speed, maxVelocity, deltaTime / accelerationSettings.timeToZeroVelocity, accelerationSettings.decelerationExponent);

    /// <summary>Brings a speed nearer to 0 along a curve that begins at its maximum.</summary>
    private protected static float Settle(float speed, float maximum, float progress, float exponent)
    {
        float left = MathF.Max(MathF.Pow(MathF.Abs(speed) / maximum, 1 / exponent) - progress, 0);
        return MathF.CopySign(MathF.Pow(left, exponent) * maximum, speed);
    }

    /// <summary>Keeps the sign: a tank may roll backwards.</summary>
    private protected static float Power(float value, float exponent) => MathF.CopySign(MathF.Pow(MathF.Abs(value), exponent), value);

    private protected void Turn(float degrees) =>
        transform.rotation = Quaternion.Normalize(
            transform.rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * (MathF.PI / 180))
        );

    /// <summary>Degrees between the heading and a direction, without a side.</summary>
    private protected float GetAngle(Vector2 direction) =>
        MathF.Atan2(MathF.Abs(Vector2.Dot(right, direction)), Vector2.Dot(heading, direction)) * (180 / MathF.PI);

    /// <summary>-1 turns right, 1 left, also for what lies straight behind.</summary>
    private protected float GetSide(Vector2 direction) => Vector2.Dot(direction, right) > 0 ? -1 : 1;

    private protected static Vector2 ToPlane(Vector3 vector) => new(vector.X, vector.Y);
}

/// <summary>A tank that slides sideways for a moment when it turns at speed.</summary>
public abstract class TankMovementWithSlippage : TankMovement
{
    private protected abstract Settings.Slippage slippage { get; }

    /// <summary>Puts together what the tank does forwards and what is left of its drift.</summary>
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
