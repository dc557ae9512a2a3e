using System.Numerics;

namespace Game;

/// <summary>Lies on the floor under the pointer once a click brings the next tank, and shows whether there is room for it.</summary>
public sealed class SpawnMarker : Component
{
    /// <summary>In the arena, not on the screen.</summary>
    public Transform markTemplate = null!;

    /// <summary>What covers the arena; where something else lies above it, a click means that.</summary>
    public Graphic ground = null!;

    /// <summary>No tank may land there.</summary>
    public Color takenColor;

    /// <summary>It hovers just above free floor; elsewhere above the block that is in the way, which would hide it.</summary>
    public float freeHeight = 0.03f;
    public float takenHeight = 2.2f;

    /// <summary>After a click that brought no tank it is so much larger, and comes back in so many seconds.</summary>
    public float refusalScale = 1.3f;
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
        if (place is not { } landing)
            return;
        float refusal = (float)Math.Max((_refusalEndTime - Time.time) / refusalDuration, 0);
        _mark.localScale = new(float.Lerp(1, refusalScale, refusal * refusal));
        bool free = refusal == 0 && _follower.controller!.player.MaySpawn(landing);
        _mark.position = Raise(landing, free ? freeHeight : takenHeight);
        for (int i = 0; i < _renderers.Count; i++)
            _renderers[i].color = free ? _colors[i] : takenColor.WithAlpha(_colors[i].a);
    }

    public void ShowRefusal() => _refusalEndTime = Time.time + refusalDuration;

    /// <summary>Towards the eye, so that it stays under the pointer.</summary>
    private Vector3 Raise(Vector2 place, float height)
    {
        var eye = _follower.controller!.cameraFollowCamera!.transform.position;
        return Vector3.Lerp(new(place, 0), eye, height / -eye.Z);
    }

    private Vector2? FindPlace()
    {
        if (_follower.controller is not { player.timeUntilNextRespawn: <= 0, cameraFollowCamera: { } camera })
            return null;
        bool overArena = ReferenceEquals(Pointer.HitTest(Canvas.FromScreen(Input.mousePosition)), ground);
        return overArena ? FloorRaycast.Find(camera, Input.mousePosition) : null;
    }
}
