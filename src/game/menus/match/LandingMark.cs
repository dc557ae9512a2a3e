using System.Numerics;

namespace Game;

/// <summary>Lies on the floor under the pointer once a click brings the next tank, and shows whether there is room for it.</summary>
public sealed class LandingMark : Component
{
    /// <summary>In the arena, not on the screen.</summary>
    public Transform markTemplate = null!;
    /// <summary>What covers the arena; where something else lies above it, a click means that.</summary>
    public Graphic ground = null!;
    /// <summary>No tank may land there.</summary>
    public Color takenColor;
    /// <summary>After a click that brought no tank it is so much larger, and comes back in so many seconds.</summary>
    public float refusalScale = 1.3f, refusalDuration = 0.2f;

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
        if (place is not { } landing) return;
        _mark.position = new(landing, 0);
        float refusal = (float)Math.Max((_refusalEndTime - Time.time) / refusalDuration, 0);
        _mark.localScale = new(float.Lerp(1, refusalScale, refusal * refusal));
        bool free = refusal == 0 && _follower.controller!.player.MaySpawn(landing);
        for (int i = 0; i < _renderers.Count; i++) _renderers[i].color = free ? _colors[i] : takenColor.WithAlpha(_colors[i].a);
    }

    public void ShowRefusal() => _refusalEndTime = Time.time + refusalDuration;

    private Vector2? FindPlace()
    {
        if (_follower.controller is not { player.timeUntilNextRespawn: <= 0, cameraFollowCamera: { } camera }) return null;
        bool overArena = ReferenceEquals(Pointer.HitTest(Canvas.FromScreen(Input.mousePosition)), ground);
        return overArena ? FloorPoint.Find(camera, Input.mousePosition) : null;
    }
}
