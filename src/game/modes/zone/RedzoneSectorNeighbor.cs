using System.Numerics;

namespace Game;

/// <summary>An adjoining sector, and where a tank fits through to it.</summary>
public sealed class RedzoneSectorNeighbor
{
    public RedzoneSector neighbor = null!;

    /// <summary>Parts of the common border, in world space.</summary>
    public Line2D[] borderingEdges = [];

    /// <summary>The nearest place to cross the border.</summary>
    public Vector2 GetClosestPoint(Vector2 point)
    {
        var closestPoint = Vector2.Zero;
        float closestDistance = float.MaxValue;
        foreach (Line2D edge in borderingEdges)
        {
            Vector2 candidate = edge.GetClosestPoint(point);
            float distance = Vector2.DistanceSquared(candidate, point);
            if (distance >= closestDistance)
                continue;
            closestPoint = candidate;
            closestDistance = distance;
        }
        return closestPoint;
    }

    internal void Draw()
    {
        foreach (Line2D edge in borderingEdges)
        {
            EditorView.DrawSphere(new(edge.point0, 0), 0.5f);
            EditorView.DrawSphere(new(edge.point1, 0), 0.5f);
            EditorView.DrawLine(new(edge.point0, 0), new(edge.point1, 0));
        }
    }
}
