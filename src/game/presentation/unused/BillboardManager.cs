/*
 * Keeps the enabled billboards in a linked list and, once per late update, tells each in which
 * direction to face. Billboards add and remove themselves through the node that each of them owns,
 * so joining and leaving need no search.
 */
using System.Numerics;

namespace Game;

/// <summary>Turns all active billboards towards the main camera.</summary>
[CallOrder(late: 80)]
public sealed class BillboardManager : SingletonBehaviour<BillboardManager>
{
    private readonly LinkedList<Billboard> _billboards = [];
    private Camera? _camera;

    protected override bool keepAcrossScenes => false;

    public void AddBillboard(Billboard billboard)
    {
        // A node can be in one list at a time, and AddLast would throw for one that is already in
        // use.
        if (billboard.node.List is null)
            _billboards.AddLast(billboard.node);
    }

    public void RemoveBillboard(Billboard billboard)
    {
        if (billboard.node.List == _billboards)
            _billboards.Remove(billboard.node);
    }

    protected override void OnLateUpdate()
    {
        // The main camera is looked up again only after the held one is gone or inactive.
        if (_camera == null || !_camera.isActive)
            _camera = Camera.main;
        if (_camera == null || _billboards.Count == 0)
            return;
        Matrix4x4 toWorld = _camera.cameraToWorld;
        Vector3 viewingDirection = Vector3.TransformNormal(-Vector3.UnitZ, toWorld);
        for (var node = _billboards.First; node is not null; node = node.Next)
        {
            Billboard billboard = node.Value;
            // A perspective camera at (0, 0, 5) gives a billboard at (0, 0, 2) the vector (0, 0,
            // 3), not normalised.
            billboard.UpdateCameraDirection(_camera.orthographic ? viewingDirection : toWorld.Translation - billboard.position);
        }
    }

    protected override void OnRemove()
    {
        _billboards.Clear(); // so that the next manager can take them
        base.OnRemove();
    }
}
