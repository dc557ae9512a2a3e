using System.Numerics;

namespace Game;

/// <summary>The area of an NPC tank. The rectangles are relative to the object.</summary>
public sealed class NPCTankArea : Component
{
    /// <summary>Where it patrols while it has no target.</summary>
    public Rect idleRect;

    /// <summary>The tank never leaves this rectangle.</summary>
    public Rect maxRect;

    public Vector2 ClampPosition(Vector2 position)
    {
        Matrix4x4.Invert(transform.worldMatrix, out var toLocal);
        return ToWorld(Vector2.Clamp(Vector2.Transform(position, toLocal), maxRect.min, maxRect.max));
    }

    public Vector2 GetRandomIdlePoint()
    {
        float x = Random.Range(idleRect.x, idleRect.xMax);
        return ToWorld(new(x, Random.Range(idleRect.y, idleRect.yMax)));
    }

    /// <summary>The distance, or 0 if the move would leave the area. Nothing calls it: the driver chooses places inside.</summary>
    public float ClampMoveDistance(Vector2 origin, Vector2 direction, float moveDistance)
    {
        Matrix4x4.Invert(transform.worldMatrix, out var toLocal);
        return maxRect.Contains(Vector2.Transform(origin + direction * moveDistance, toLocal)) ? moveDistance : 0;
    }

    protected override void OnEditorDraw()
    {
        EditorView.space = transform.worldMatrix;
        EditorView.color = new(1, 0, 0);
        EditorView.DrawBox(new(idleRect.center, 0), new(idleRect.size, 0));
        EditorView.color = new(0, 0, 1);
        EditorView.DrawBox(new(maxRect.center, 0), new(maxRect.size, 0));
    }

    private Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, transform.worldMatrix);
}
