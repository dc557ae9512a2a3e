using System.Numerics;

namespace Utilities;

/// <summary>What a path is drawn with.</summary>
public abstract class PathDrawer
{
    /// <summary>For points and their directions.</summary>
    public Color pointColor;

    /// <summary>For what runs between the points.</summary>
    public Color interpolationColor;

    /// <param name="scale">The radius.</param>
    public abstract void DrawPoint(Vector3 point, float scale, Color color);

    public abstract void DrawLine(Vector3 start, Vector3 end, Color color);
}

/// <summary>Draws a path as gizmos.</summary>
public sealed class EditorPathDrawer : PathDrawer
{
    public override void DrawPoint(Vector3 point, float scale, Color color)
    {
        EditorView.color = color;
        EditorView.DrawSphere(point, scale);
    }

    public override void DrawLine(Vector3 start, Vector3 end, Color color)
    {
        EditorView.color = color;
        EditorView.DrawLine(start, end);
    }
}
