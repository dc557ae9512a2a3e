using System.Numerics;

namespace Game;

/// <summary>Marks where a click would spawn the next tank: under the mouse or, next to obstacles, as near as possible.</summary>
public sealed class SpawnMarker : Component
{
    /// <summary>Copied into the arena, not onto the screen.</summary>
    public Transform markTemplate = null!;

    /// <summary>The graphic that receives clicks on the arena. Where another one covers it, the marker is hidden.</summary>
    public Graphic ground = null!;

    /// <summary>The colour where no tank may spawn.</summary>
    public Color takenColor;

    /// <summary>The height above a free place.</summary>
    public float freeHeight = 0.03f;

    /// <summary>The height where a block is in the way, which would hide a lower marker.</summary>
    public float takenHeight = 2.2f;

    /// <summary>The scale right after a click that spawned no tank.</summary>
    public float refusalScale = 1.3f;

    /// <summary>Seconds until the marker is back to its normal size.</summary>
    public float refusalDuration = 0.2f;

    private readonly LocalPlayerFollower _follower = new();
    private readonly List<FlatRenderer> _renderers = [];
    private Transform _mark = null!;
    private Color[] _colors = [];
    private double _refusalEndTime;

    protected override void OnCreate()
    {
        _mark = SceneObject.Copy(markTemplate);
        _mark.sceneObject.SetActive(false);
        _mark.sceneObject.GetComponentsBelow(_renderers);
        _colors = [.. _renderers.Select(static renderer => renderer.color)];
        _follower.Begin();
    }

    protected override void OnRemove()
    {
        _follower.End();
        SceneObject.Destroy(_mark.OrNull()?.sceneObject);
    }

    protected override void OnDisable() => _mark.OrNull()?.sceneObject.SetActive(false);

    protected override void OnLateUpdate()
    {
        var place = FindPlace();
        _mark.sceneObject.SetActive(place != null);
        if (place is not { } pointed)
            return;
        var found = _follower.controller!.player.FindSpawnPlace(pointed);
        float refusal = (float)Math.Max((_refusalEndTime - Time.time) / refusalDuration, 0);
        _mark.localScale = new(float.Lerp(1, refusalScale, refusal * refusal));
        bool isFree = refusal == 0 && found != null;
        _mark.position = Raise(found ?? pointed, isFree ? freeHeight : takenHeight);
        for (int i = 0; i < _renderers.Count; i++)
            _renderers[i].color = isFree ? _colors[i] : takenColor.WithAlpha(_colors[i].a);
    }

    public void ShowRefusal() => _refusalEndTime = Time.time + refusalDuration;

    /// <summary>Raises the marker towards the camera, so that it stays under the mouse.</summary>
    private Vector3 Raise(Vector2 place, float height)
    {
        var eye = _follower.controller!.cameraFollowCamera!.transform.position;
        return Vector3.Lerp(new(place, 0), eye, height / -eye.Z);
    }

    private Vector2? FindPlace()
    {
        if (_follower.controller is not { tank: null, player.timeUntilNextRespawn: <= 0, cameraFollowCamera: { } camera })
            return null;
        bool overArena = ReferenceEquals(Pointer.HitTest(Canvas.FromScreen(Input.mousePosition)), ground);
        return overArena ? FloorRaycast.Find(camera, Input.mousePosition) : null;
    }
}
