using System.Numerics;

namespace Utilities;

/// <summary>Leads a moving target.</summary>
public static class ProjectileIntersection
{
    /// <summary>When the projectile can first meet the target; negative when it never can.</summary>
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
        return Polynomial.SolveQuartic(
            (targetAcceleration.LengthSquared() - projectileAcceleration * projectileAcceleration) / 4,
            Vector3.Dot(targetAcceleration, targetStartVelocity) - projectileStartSpeed * projectileAcceleration,
            targetStartVelocity.LengthSquared() + Vector3.Dot(targetAcceleration, way) - projectileStartSpeed * projectileStartSpeed,
            2 * Vector3.Dot(targetStartVelocity, way),
            way.LengthSquared()
        );
    }

    /// <summary>Where the target is then. For one that cannot be reached it is a place that it has left.</summary>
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

    /// <summary>Where to fire.</summary>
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
        return new Vector2(direction.X, direction.Y);
    }
}
