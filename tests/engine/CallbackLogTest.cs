namespace Tests.OfEngine;

/// <summary>Tests in which objects tell what happens to them, as one line of text.</summary>
public abstract class CallbackLogTest : EngineTest
{
    private static readonly List<string> _events = [];

    [SetUp]
    public void BeginStory() => _events.Clear();

    public static void Tell(string what) => _events.Add(what);

    /// <summary>What was told since the last call.</summary>
    protected static string TakeStory()
    {
        var story = string.Join(' ', _events);
        _events.Clear();
        return story;
    }

    protected static string RunFramesAndTakeStory(int count = 1, double seconds = 1 / 64.0)
    {
        RunFrames(count, seconds);
        return TakeStory();
    }

    protected static T Make<T>(string name, Transform? parent = null)
        where T : Component => new SceneObject(name, parent).AddComponent<T>();
}

/// <summary>Tells of its life.</summary>
public class Teller : Component
{
    protected internal override void OnCreate() => Tell("create");

    protected internal override void OnEnable() => Tell("enable");

    protected internal override void OnStart() => Tell("start");

    protected internal override void OnDisable() => Tell("disable");

    protected internal override void OnRemove() => Tell("remove");

    protected void Tell(string what) => CallbackLogTest.Tell(sceneObject.name + "." + what);
}

/// <summary>Does what a test wants at the moment that the test wants.</summary>
public sealed class Actor : Component
{
    public Action? create;
    public Action? enable;
    public Action? start;
    public Action? physicsStep;
    public Action? update;
    public Action? lateUpdate;
    public Action? disable;
    public Action? remove;

    protected internal override void OnCreate() => create?.Invoke();

    protected internal override void OnEnable() => enable?.Invoke();

    protected internal override void OnStart() => start?.Invoke();

    protected internal override void OnPhysicsStep() => physicsStep?.Invoke();

    protected internal override void OnUpdate() => update?.Invoke();

    protected internal override void OnLateUpdate() => lateUpdate?.Invoke();

    protected internal override void OnDisable() => disable?.Invoke();

    protected internal override void OnRemove() => remove?.Invoke();

    protected internal override void OnColliderEnter(Collider other) => CallbackLogTest.Tell("enter");

    protected internal override void OnColliderExit(Collider other) => CallbackLogTest.Tell("exit");

    protected internal override void OnFocusChange(bool focused) => CallbackLogTest.Tell(focused ? "focused" : "unfocused");
}
