using System.Numerics;
using Engine;

namespace App;

/// <summary>Shows one thing of the content by its name: a scene as it is, a template on a stage with the camera fitted to it.</summary>
public sealed class Stage
{
    private const float leastSize = 0.6f, margin = 1.15f;

    private readonly List<Renderer> _renderers = [];
    private readonly List<Camera> _cameras = [];
    private readonly List<ParticleSystem> _systems = [];

    /// <summary>From near, as in the menus, or from above, as in battle.</summary>
    public bool fromAbove;
    /// <summary>Degrees round the upright axis.</summary>
    public float turn = 25;
    public float distance = 1;

    public SceneObject? shown { get; private set; }

    public static List<string> ListNames()
    {
        var names = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var template in Resources.LoadAll<Transform>()) names.Add(template.sceneObject.name);
        foreach (var scene in Resources.ListScenes()) names.Add(scene[(scene.LastIndexOf('/') + 1)..]);
        return [.. names];
    }

    /// <summary>False when nothing has this name. The thing stands there after the next frame.</summary>
    public bool Show(string name)
    {
        shown = null;
        if (Resources.ListScenes().Exists(path => path == name || path.EndsWith("/" + name, StringComparison.Ordinal)))
        {
            Scenes.Load(name);
            return true;
        }
        if (Resources.LoadAll<Transform>().Find(template => template.sceneObject.name == name) is not { } found) return false;
        Scenes.Load(fromAbove ? "stages/StageAbove" : "stages/StageNear");
        Frame.Run(0);
        shown = SceneObject.Copy(found).sceneObject;
        Aim();
        return true;
    }

    /// <summary>Begins its effects anew.</summary>
    public void Replay()
    {
        shown?.GetComponentsBelow(_systems);
        foreach (var system in _systems) system.Play();
        _systems.Clear();
    }

    public void Aim()
    {
        Scenes.FindAll(_cameras);
        if (shown is null || _cameras.Count == 0) return;
        var camera = _cameras[0];
        _cameras.Clear();
        shown.transform.localRotation = Quaternion.Identity;
        var (middle, radius) = Measure(shown);
        shown.transform.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn * MathF.PI / 180);
        float away = radius * margin * distance / MathF.Sin(camera.fieldOfView * MathF.PI / 360);
        camera.transform.position = middle - camera.transform.forward * away;
    }

    private (Vector3 middle, float radius) Measure(SceneObject thing)
    {
        thing.GetComponentsBelow(_renderers);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var renderer in _renderers) (min, max) = (Vector3.Min(min, renderer.bounds.min), Vector3.Max(max, renderer.bounds.max));
        bool any = _renderers.Count > 0;
        _renderers.Clear();
        return any ? ((min + max) / 2 * new Vector3(0, 0, 1), MathF.Max(leastSize, (max - min).Length() / 2)) : (default, 3);
    }
}
