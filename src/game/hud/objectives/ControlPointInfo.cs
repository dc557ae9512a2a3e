/*
 * Binds a label to one control point and keeps it over that point on the canvas. Initialize must
 * run first; the manager then calls UpdateControlPoint, which hides the label or places it, and
 * rewrites the text when the resources change.
 */
using System.Globalization;
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>The label over a control point: how many resources it still has.</summary>
public sealed class ControlPointInfo : Component
{
    public Text resourcesText = null!;

    private ControlPoint _controlPoint = null!;
    private Vector3 _controlPointPosition;
    private int _shownResources;

    public void Initialize(ControlPoint controlPoint)
    {
        _controlPoint = controlPoint;
        _controlPointPosition = controlPoint.transform.position; // it never moves
    }

    public void UpdateControlPoint(Camera camera, RectTransform canvasTransform)
    {
        bool active = _controlPoint != null && _controlPoint.sceneObject.activeSelf;
        // The call comes from the manager, so a hidden label still gets here and returns when its
        // point becomes active.
        sceneObject.SetActive(active);
        if (!active)
            return;
        transform.localPosition = new(canvasTransform.WorldToCanvasPosition(camera, _controlPointPosition), 0);
        if (_controlPoint!.resources == _shownResources)
            return;
        _shownResources = _controlPoint.resources;
        resourcesText.text = string.Create(CultureInfo.InvariantCulture, $"{_shownResources}/{_controlPoint.maxResources}");
    }
}
