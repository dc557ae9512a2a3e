namespace Game;

/// <summary>Lies on the floor under the pointer while a click there would bring the next tank.</summary>
public sealed class LandingMark : Component
{
    /// <summary>In the arena, not on the screen.</summary>
    public Transform markTemplate = null!;
    /// <summary>What covers the arena; where something else lies above it, a click means that.</summary>
    public Graphic ground = null!;
    public Color refusedColor;
    public float refusedDuration = 0.2f;

    private readonly LocalPlayerFollower _follower = new();
    private readonly List<FlatRenderer> _renderers = [];
    private Transform? _mark;
    private Color[] _colors = [];
    private double _refusedUntil;

    protected override void OnCreate() => _follower.Begin();

    protected override void OnRemove()
    {
        _follower.End();
        SceneObject.Destroy(_mark.OrNull()?.sceneObject);
    }

    protected override void OnDisable() => _mark.OrNull()?.sceneObject.SetActive(false);

    /// <summary>No tank may appear where the player clicked.</summary>
    public void Refuse() => _refusedUntil = Time.time + refusedDuration;

    protected override void OnLateUpdate()
    {
        var place = FindPlace();
        if (place is null && _mark == null) return;
        if (_mark == null) Make();
        _mark!.sceneObject.SetActive(place is not null);
        if (place is { } point) _mark.position = new(point, 0);
        bool refused = Time.time < _refusedUntil;
        for (int i = 0; i < _renderers.Count; i++) _renderers[i].color = refused ? refusedColor.WithAlpha(_colors[i].a) : _colors[i];
    }

    private System.Numerics.Vector2? FindPlace()
    {
        if (_follower.controller is not { player.timeUntilNextRespawn: <= 0, cameraFollowCamera: { } camera }) return null;
        bool overArena = ReferenceEquals(Pointer.HitTest(Canvas.FromScreen(Input.mousePosition)), ground);
        return overArena ? FloorPoint.Find(camera, Input.mousePosition) : null;
    }

    private void Make()
    {
        _mark = SceneObject.Copy(markTemplate);
        _mark.sceneObject.GetComponentsBelow(_renderers);
        _colors = [.. _renderers.Select(static renderer => renderer.color)];
    }
}
