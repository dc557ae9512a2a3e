using System.Numerics;

namespace Game.UI;

/// <summary>Bends a line of text or an image along a circle, whose centre lies above it.</summary>
public sealed class CircleWarp : Component, IMeshModifier
{
    private const float centerMarkRadius = 10;

    public float circleRadius;

    /// <summary>Lengths along the line stay the same. Without a radius the line stays straight.</summary>
    public Vector2 ModifyVertex(Vector2 vertex)
    {
        if (circleRadius == 0)
            return vertex;
        var (sine, cosine) = MathF.SinCos(vertex.X / circleRadius);
        float distance = circleRadius - vertex.Y;
        return new(distance * sine, circleRadius - distance * cosine);
    }

    protected override void OnEditorDraw() => EditorView.DrawSphere(transform.ToWorld(new(0, circleRadius, 0)), centerMarkRadius);
}
