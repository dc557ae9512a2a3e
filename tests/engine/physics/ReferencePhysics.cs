using System.Numerics;

namespace Tests.OfEngine;

/// <summary>Brute-force queries in double precision, to check the engine's against. For unrotated colliders only.</summary>
internal static class ReferencePhysics
{
    /// <summary>The distance to the first surface: 0 from inside, infinite without a hit.</summary>
    public static double CastRay(Collider collider, Vector2 origin, Vector2 direction)
    {
        if (collider is CircleCollider circle)
        {
            var (x, y) = Subtract(origin, circle.transform.position);
            double toNearest = -(x * direction.X + y * direction.Y),
                excess = x * x + y * y - (double)circle.radius * circle.radius;
            double half = toNearest * toNearest - excess;
            return excess <= 0 ? 0
                : toNearest <= 0 || half < 0 ? double.PositiveInfinity
                : toNearest - Math.Sqrt(half);
        }
        double nearest = double.PositiveInfinity;
        int crossings = 0;
        foreach (var (from, to) in GetSides(collider))
        {
            var sideX = to.x - from.x;
            var sideY = to.y - from.y;
            double slope = direction.X * sideY - direction.Y * sideX;
            var x = from.x - origin.X;
            var y = from.y - origin.Y;
            double way = (x * sideY - y * sideX) / slope,
                place = (x * direction.Y - y * direction.X) / slope;
            if (!(way >= 0 && place >= 0 && place < 1))
                continue;
            nearest = Math.Min(nearest, way);
            crossings++;
        }
        return collider is PolygonCollider && crossings % 2 == 1 ? 0 : nearest;
    }

    /// <summary>The distance from a point to the surface; 0 inside.</summary>
    public static double GetDistance(Collider collider, Vector2 point)
    {
        if (CastRay(collider, point, new(0.6f, 0.8f)) == 0)
            return 0;
        if (collider is CircleCollider circle)
        {
            var (x, y) = Subtract(point, circle.transform.position);
            return Math.Sqrt(x * x + y * y) - circle.radius;
        }
        return GetSides(collider)
            .Min(side =>
            {
                var alongX = side.to.x - side.from.x;
                var alongY = side.to.y - side.from.y;
                var x = point.X - side.from.x;
                var y = point.Y - side.from.y;
                double place = Math.Clamp((x * alongX + y * alongY) / (alongX * alongX + alongY * alongY), 0, 1);
                return Math.Sqrt(Square(x - alongX * place) + Square(y - alongY * place));
            });
    }

    public static bool ReachesIntoBox(Collider collider, Vector2 center, Vector2 size, double angle)
    {
        var (sine, cosine) = Math.SinCos(double.DegreesToRadians(angle));
        var halfWidth = size.X / 2.0;
        var halfHeight = size.Y / 2.0;
        if (collider is CircleCollider circle)
        {
            var (x, y) = Enter((circle.transform.position.X, circle.transform.position.Y));
            return Square(Math.Max(0, Math.Abs(x) - halfWidth)) + Square(Math.Max(0, Math.Abs(y) - halfHeight)) <= Square(circle.radius);
        }
        return CastRay(collider, center, new(0.6f, 0.8f)) == 0
            || GetSides(collider).Any(side => Clips(Enter(side.from), Enter(side.to), halfWidth, halfHeight));

        (double x, double y) Enter((double x, double y) point) =>
            (cosine * (point.x - center.X) + sine * (point.y - center.Y), cosine * (point.y - center.Y) - sine * (point.x - center.X));
    }

    private static bool Clips((double x, double y) from, (double x, double y) to, double halfWidth, double halfHeight)
    {
        double enter = 0,
            leave = 1;
        return Clip(from.x, to.x - from.x, halfWidth) && Clip(from.y, to.y - from.y, halfHeight) && enter <= leave;

        bool Clip(double start, double change, double half)
        {
            if (change == 0)
                return Math.Abs(start) <= half;
            double one = (-half - start) / change,
                other = (half - start) / change;
            enter = Math.Max(enter, Math.Min(one, other));
            leave = Math.Min(leave, Math.Max(one, other));
            return true;
        }
    }

    private static IEnumerable<((double x, double y) from, (double x, double y) to)> GetSides(Collider collider)
    {
        var path = collider is EdgeCollider edge ? edge.path : ((PolygonCollider)collider).path;
        var at = collider.transform.position;
        for (int i = collider is EdgeCollider ? 1 : 0; i < path.Length; i++)
            yield return (Add(path[(i + path.Length - 1) % path.Length]), Add(path[i]));

        (double, double) Add(Vector2 point) => (point.X + (double)at.X, point.Y + (double)at.Y);
    }

    private static (double x, double y) Subtract(Vector2 point, Vector3 from) => (point.X - (double)from.X, point.Y - (double)from.Y);

    private static double Square(double value) => value * value;
}
