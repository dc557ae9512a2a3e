using System.Numerics;
using Engine;
using Game;
using Utilities.Networking;

namespace App;

/// <summary>
/// Shows one item of the content by its name: a scene as it is; a template, mesh, picture or sound in a small scene with a camera.
/// </summary>
public sealed class Stage
{
    private const string matchScreens = "UI";
    private const float leastSize = 0.6f;
    private const float margin = 1.15f;
    private const float battleTilt = 20;
    private const float battleDistance = 30.3f;

    private readonly List<Renderer> _renderers = [];
    private readonly List<Camera> _cameras = [];

    /// <summary>The camera and light of a battle instead of those of the menus.</summary>
    public bool fromAbove;

    /// <summary>Degrees about the vertical axis.</summary>
    public float turn = 25;
    public float distance = 1;

    /// <summary>Where the camera looks in an arena.</summary>
    public Vector2 place;

    /// <summary>The scene hosts a match, so keys and pointer belong to it.</summary>
    public bool isPlayed { get; private set; }

    private static bool _hasStartedUp;

    private SceneObject? _shown;

    /// <summary>The names of all templates, scenes and assets that can be seen or heard.</summary>
    public static List<string> ListNames()
    {
        var names = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var template in Resources.LoadAll<Transform>())
            if (IsVisible(template.sceneObject))
                names.Add(template.sceneObject.name);
        foreach (var scene in Resources.ListScenes())
            names.Add(scene[(scene.LastIndexOf('/') + 1)..]);
        foreach (var asset in Resources.LoadAll<Asset>())
            if (asset is Mesh or Sprite or AudioClip)
                names.Add(asset.name);
        return [.. names];
    }

    public static bool Has(string name) => IsScene(name) || FindTemplate(name) is not null || FindAsset(name) is not null;

    /// <summary>The name must be one that the content has.</summary>
    public void Show(string name)
    {
        _shown = null;
        isPlayed = false;
        NetworkTransportManager.configuration = default; // of the scene before
        if (IsScene(name))
        {
            Scenes.onLoaded += HostIfAsked;
            Scenes.Load(name);
            Frame.Run(0);
            Scenes.onLoaded -= HostIfAsked;
            if (isPlayed)
                return;
            RemoveMatchScreens();
            Redzone.Deactivate(); // or most of the arena would be red
            AddBattleCamera();
            return;
        }
        Scenes.Load(fromAbove ? "StageAbove" : "StageNear");
        Frame.Run(0);
        _shown = FindTemplate(name) is { } template ? Copy(template) : Exhibit(FindAsset(name)!);
        var popup = _shown.GetComponent<TweenVisibleBase>();
        if (popup != null)
            popup.visible = true;
        var page = _shown.GetComponent<MenuTab>();
        if (page != null)
            page.OnTabSnapped(page);
        Aim();
    }

    /// <summary>The scene is loaded, but not yet those of the match.</summary>
    private void HostIfAsked(Scene scene)
    {
        if (isPlayed || !scene.roots.Exists(static root => root.GetComponent<HostedYard>() != null))
            return;
        isPlayed = true;
        GameLoader.SetTankGameManagerState();
        NetworkTransportManager.configuration = NetworkTransportManager.configuration with { port = 0 }; // any free one
        StartUp();
    }

    /// <summary>As the game does at its start. The engine runs the initialisers only after the first scene of all.</summary>
    private static void StartUp()
    {
        if (_hasStartedUp)
            return;
        _hasStartedUp = true;
        Startup.Prepare();
        if (Scenes.initialised)
            Scenes.initialisers.ForEach(static initialise => initialise());
    }

    /// <summary>
    /// Every arena loads the UI of a match, which shows the loading picture until a match begins. Without a player the rocks and trees
    /// would stay hidden, too.
    /// </summary>
    public static void RemoveMatchScreens()
    {
        var cullers = new List<SceneCuller>();
        Scenes.FindAll(cullers);
        cullers.ForEach(SceneObject.Destroy);
        foreach (var scene in Scenes.open)
            if (scene.name == matchScreens)
                scene.roots.ForEach(SceneObject.Destroy);
        RemovalQueue.Run();
    }

    private static bool IsScene(string name) =>
        Resources.ListScenes().Exists(path => path == name || path.EndsWith("/" + name, StringComparison.Ordinal));

    private static Transform? FindTemplate(string name) => Resources.LoadAll<Transform>().Find(found => found.sceneObject.name == name);

    private static Asset? FindAsset(string name) =>
        Resources.LoadAll<Asset>().Find(found => found.name == name && found is Mesh or Sprite or AudioClip);

    /// <summary>An arena has no camera of its own.</summary>
    private void AddBattleCamera()
    {
        Scenes.FindAll(_cameras);
        bool hasCamera = _cameras.Count > 0;
        _cameras.Clear();
        if (hasCamera)
            return;
        var camera = new SceneObject("Eye").AddComponent<Camera>();
        camera.background = new(0.106f, 0.122f, 0.231f);
        camera.farPlane = MathF.Max(camera.farPlane, 2 * battleDistance * distance);
        camera.transform.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(-battleTilt));
        camera.transform.position = new Vector3(place, 0) - camera.transform.forward * (battleDistance * distance);
    }

    /// <summary>Restarts its effects, animations and sounds.</summary>
    public void Replay()
    {
        var parts = new List<Component>();
        _shown.OrNull()?.GetComponentsBelow(parts);
        foreach (var part in parts)
            if (part is ParticleSystem system)
                system.Play();
            else if (part is AudioSource source)
                source.Play();
            else if (part is Animation animation)
            {
                animation.Stop();
                animation.Play();
            }
    }

    public void Aim()
    {
        Scenes.FindAll(_cameras);
        if (_shown == null || _cameras.Count == 0 || _shown.transform is RectTransform)
        {
            _cameras.Clear();
            return;
        }
        var camera = _cameras[0];
        _cameras.Clear();
        _shown.transform.localRotation = Quaternion.Identity;
        var (middle, radius) = Measure(_shown);
        _shown.transform.localRotation = Euler.AboutZ(turn);
        float away = radius * margin * distance / MathF.Sin(float.DegreesToRadians(camera.fieldOfView / 2));
        camera.transform.position = middle - camera.transform.forward * away;
    }

    private static bool IsVisible(SceneObject template)
    {
        var parts = new List<Component>();
        template.GetComponentsBelow(parts);
        return parts.Exists(part => part is Renderer or ParticleSystem or Graphic);
    }

    /// <summary>UI templates need a canvas as their parent.</summary>
    private static SceneObject Copy(Transform template) =>
        SceneObject.Copy(template, template is RectTransform ? FindCanvas() : null).sceneObject;

    private static SceneObject Exhibit(Asset asset)
    {
        if (asset is Sprite sprite)
        {
            var image = new SceneObject(asset.name, FindCanvas()).AddComponent<Image>();
            image.sprite = sprite;
            return image.sceneObject;
        }
        var exhibit = new SceneObject(asset.name);
        if (asset is Mesh mesh)
        {
            var renderer = exhibit.AddComponent<MeshRenderer>();
            renderer.mesh = mesh;
            renderer.materials = [.. mesh.triangles.Select(_ => Resources.Load<Material>("models/GardenPaint")!)];
        }
        else
        {
            var source = exhibit.AddComponent<AudioSource>();
            source.clip = (AudioClip)asset;
            source.Play();
        }
        return exhibit;
    }

    private static Transform FindCanvas()
    {
        var canvases = new List<Canvas>();
        Scenes.FindAll(canvases);
        return canvases[0].transform;
    }

    private (Vector3 middle, float radius) Measure(SceneObject thing)
    {
        thing.GetComponentsBelow(_renderers);
        if (_renderers.Exists(static renderer => renderer is MeshRenderer))
            _renderers.RemoveAll(static renderer => renderer is not MeshRenderer);
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var renderer in _renderers)
        {
            min = Vector3.Min(min, renderer.bounds.min);
            max = Vector3.Max(max, renderer.bounds.max);
        }
        bool any = _renderers.Count > 0;
        _renderers.Clear();
        return any ? ((min + max) / 2 * new Vector3(0, 0, 1), MathF.Max(leastSize, (max - min).Length() / 2)) : (default, 3);
    }
}
