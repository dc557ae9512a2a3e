/*
 * Makes a label for each control point found in OnCreate, then passes the camera and the canvas to
 * them in each late update. The labels decide for themselves whether they show, so the list stays
 * the same while points switch on and off.
 */
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Keeps a label over each active control point.</summary>
[CallOrder(late: 90)]
public sealed class ControlPointInfoManager : SingletonBehaviourScene<ControlPointInfoManager>
{
    public ControlPointInfo controlPointInfoTemplate = null!;

    private readonly List<ControlPointInfo> _controlPointInfo = [];
    private RectTransform _canvasTransform = null!;
    private Camera? _camera;

    /// <summary>Inactive control points have a label, too: most are inactive when the screen is made.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        // A second manager stops here with an empty list, so no point gets two labels.
        if (instance != this)
            return;
        _canvasTransform = (RectTransform)transform;
        var controlPoints = new List<ControlPoint>();
        Scenes.FindAll(controlPoints, inactive: true);
        foreach (ControlPoint controlPoint in controlPoints)
            AddInfo(controlPoint);
    }

    protected override void OnLateUpdate()
    {
        // The camera is kept while it is active and looked up again once it is missing or switched
        // off.
        if (_camera == null || !_camera.isActive)
            _camera = Camera.main;
        if (_camera == null)
            return;
        foreach (ControlPointInfo info in _controlPointInfo)
            info.UpdateControlPoint(_camera, _canvasTransform);
    }

    private void AddInfo(ControlPoint controlPoint)
    {
        ControlPointInfo info = SceneObject.Copy(controlPointInfoTemplate);
        info.transform.SetParent(_canvasTransform, keepWorld: false);
        info.transform.localScale = Vector3.One;
        // Bound before it joins the list, because updates read the control point.
        info.Initialize(controlPoint);
        _controlPointInfo.Add(info);
    }
}
