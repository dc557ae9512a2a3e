/*
 * Updates a legged tank's velocity and returns its displacement for one step. RollOut and Drive
 * each set the velocity, then share Walk, which also turns the transform.
 */
using System.Numerics;

namespace Game;

/// <summary>Legged movement: moves in any direction at once and faces it.</summary>
public sealed class TankMovementWalker : TankMovement
{
    private protected override Vector2 RollOut(float deltaTime)
    {
        float speed = velocity.Length();
        if (speed > 0)
            velocity = velocity / speed * Decelerate(speed, deltaTime);
        return Walk(deltaTime);
    }

    private protected override Vector2 Drive(Vector2 direction, float deltaTime)
    {
        float speed = velocity.Length();
        // Inverts the power curve applied below, so that progress changes linearly with time. With
        // an exponent of 0.5, half the top speed is a progress of 0.25.
        var progress =
            speed > 0 ? velocity / speed * MathF.Pow(speed / maxVelocity, 1 / accelerationSettings.accelerationExponent) : Vector2.Zero;
        var missing = direction - progress;
        if (!missing.IsNearlyZero())
        {
            var step = Vector2.Normalize(missing) * deltaTime / accelerationSettings.timeToMaxVelocity;
            // Takes the whole remainder when a step would pass it, so progress lands on the
            // requested direction without overshooting.
            progress += step.LengthSquared() < missing.LengthSquared() ? step : missing;
            velocity = progress.IsNearlyZero()
                ? Vector2.Zero
                : Vector2.Normalize(progress) * MathF.Pow(progress.Length(), accelerationSettings.accelerationExponent) * maxVelocity;
        }
        return Walk(deltaTime);
    }

    private Vector2 Walk(float deltaTime)
    {
        var way = velocity * deltaTime;
        // A near-zero way has no usable angle, so the last facing stays.
        if (!way.IsNearlyZero())
            transform.rotation = way.ToRotation();
        return way;
    }
}
