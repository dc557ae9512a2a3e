/*
 * Predicts where a moving, accelerating target and a projectile meet, and from that the direction
 * to fire. The methods form a chain: the direction comes from the meeting point, the point from
 * the time, and the time from a quartic equation handed to Polynomial. They pass the same six
 * arguments down and keep no state. Speeds and accelerations must share one time unit, which is
 * also the unit of the resulting time.
 */
using System.Numerics;

namespace Utilities;

/// <summary>Aim prediction: how to hit a moving target.</summary>
public static class ProjectileIntersection
{
    /// <summary>The earliest time at which the projectile can hit the target; negative when it cannot.</summary>
    public static float CalculateIntersectionTime(
        Vector3 projectileOrigin,
        Vector3 targetOrigin,
        Vector3 targetStartVelocity,
        Vector3 targetAcceleration,
        float projectileStartSpeed,
        float projectileAcceleration
    )
    {
        Vector3 way = targetOrigin - projectileOrigin;
        // At the hit, the target's distance |way + v·t + a·t²/2| equals the projectile's path s·t
        // + p·t²/2. Squaring both sides and sorting by powers of t gives these coefficients, from
        // t⁴ down to the constant. A resting target 10 away and a constant speed of 5 leave -25t²
        // + 100 = 0, so t = 2.
        return Polynomial.SolveQuartic(
            (targetAcceleration.LengthSquared() - projectileAcceleration * projectileAcceleration) / 4,
            Vector3.Dot(targetAcceleration, targetStartVelocity) - projectileStartSpeed * projectileAcceleration,
            targetStartVelocity.LengthSquared() + Vector3.Dot(targetAcceleration, way) - projectileStartSpeed * projectileStartSpeed,
            2 * Vector3.Dot(targetStartVelocity, way),
            way.LengthSquared()
        );
    }

    /// <summary>The target's position at that time. For an unreachable target it is a past position.</summary>
    public static Vector3 CalculateIntersectionTarget(
        Vector3 projectileOrigin,
        Vector3 targetOrigin,
        Vector3 targetStartVelocity,
        Vector3 targetAcceleration,
        float projectileStartSpeed,
        float projectileAcceleration
    )
    {
        float time = CalculateIntersectionTime(
            projectileOrigin,
            targetOrigin,
            targetStartVelocity,
            targetAcceleration,
            projectileStartSpeed,
            projectileAcceleration
        );
        return targetOrigin + targetStartVelocity * time + targetAcceleration / 2 * time * time;
    }

    /// <summary>The direction in which to fire.</summary>
    public static Vector2 CalculateAimDirection(
        Vector3 projectileOrigin,
        Vector3 targetOrigin,
        Vector3 targetStartVelocity,
        Vector3 targetAcceleration,
        float projectileStartSpeed,
        float projectileAcceleration
    )
    {
        Vector3 target = CalculateIntersectionTarget(
            projectileOrigin,
            targetOrigin,
            targetStartVelocity,
            targetAcceleration,
            projectileStartSpeed,
            projectileAcceleration
        );
        Vector3 direction = Maths.Normalize(target - projectileOrigin);
        // Z is dropped only here, after it took part in the intersection and the normalisation.
        return direction.AsVector2();
    }
}
