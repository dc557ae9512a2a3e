using System.Numerics;

namespace Game;

/// <summary>The region around a control point, on the same object. Its path is the outline.</summary>
public sealed class PlayAreaControlPoint : LinearPathBehaviour
{
    private const float markRadius = 0.5f;

    /// <summary>The regions into which the play area may grow from here.</summary>
    public PlayAreaControlPoint[] attachedControlPoints = [];

    public ControlPoint? controlPoint => _controlPoint = _controlPoint.OrNull() ?? GetComponent<ControlPoint>();
    public bool controlPointActive => controlPoint is { active: true };

    private ControlPoint? _controlPoint;
    private Vector2[] _points = [];

    public void CalculatePoints() => _points = PlayAreaOutline.CalculatePoints(path);

    public bool ContainsPoint(Vector2 point) => PlayAreaOutline.Contains(_points, point);

    protected override void OnEditorDraw()
    {
        base.OnEditorDraw();
        EditorView.DrawSphere(transform.position, markRadius);
        foreach (PlayAreaControlPoint attached in attachedControlPoints)
            EditorView.DrawLine(transform.position, attached.transform.position);
    }
}
