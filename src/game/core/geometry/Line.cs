/*
 * Finds the point of a 3D segment nearest to a given point, by projection onto its endless line.
 */
using System.Numerics;

namespace Utilities;

/// <summary>A line segment in 3D.</summary>
public static class Line
{
    public static Vector3 GetClosestPoint(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        Vector3 line = lineEnd - lineStart;
        float sqrLength = line.LengthSquared();
        if (sqrLength == 0)
            return lineStart;
        Vector3 onEndlessLine = lineStart + line * (Vector3.Dot(point - lineStart, line) / sqrLength);
        // Clamping per axis suffices: a point on the line beyond an end lands exactly on that end.
        return onEndlessLine.Clamp(Vector3.Min(lineStart, lineEnd), Vector3.Max(lineStart, lineEnd));
    }
}
