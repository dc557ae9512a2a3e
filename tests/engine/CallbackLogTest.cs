/*
 * Collects callback events in one static list, so that a test can compare the order of calls with
 * a single expected string. Components add to it through the static LogEvent, since they hold no
 * reference to the test. A test triggers something, then calls TakeLog or RunFramesAndTakeLog,
 * which empty the list so that the next check sees only newer events. CallbackRecorder reports its
 * own lifecycle, while Actor lets a test plug in code for each phase.
 */
namespace Tests.OfEngine;

/// <summary>Records the callbacks of test objects, to compare their order as one line of text.</summary>
public abstract class CallbackLogTest : EngineTest
{
    private static readonly List<string> _events = [];

    [SetUp]
    public void ClearLog() => _events.Clear();

    public static void LogEvent(string what) => _events.Add(what);

    /// <summary>The events since the last call, separated by spaces.</summary>
    protected static string TakeLog()
    {
        var story = string.Join(' ', _events);
        _events.Clear();
        return story;
    }

    protected static string RunFramesAndTakeLog(int count = 1, double seconds = 1 / 64.0)
    {
        RunFrames(count, seconds);
        return TakeLog();
    }

    protected static T Make<T>(string name, Transform? parent = null)
        where T : Component => new SceneObject(name, parent).AddComponent<T>();
}

/// <summary>Records its own lifecycle callbacks.</summary>
public class CallbackRecorder : Component
{
    protected internal override void OnCreate() => LogEvent("create");

    protected internal override void OnEnable() => LogEvent("enable");

    protected internal override void OnStart() => LogEvent("start");

    protected internal override void OnDisable() => LogEvent("disable");

    protected internal override void OnRemove() => LogEvent("remove");

    /// <summary>
    /// Puts the object's name in front, as in "Tank.create". Types derived from this class get this
    /// method, while other types nested in a test reach the static one, which adds no prefix.
    /// </summary>
    protected void LogEvent(string what) => CallbackLogTest.LogEvent(sceneObject.name + "." + what);
}

/// <summary>Runs a delegate of the test in each callback.</summary>
public sealed class Actor : Component
{
    /// <summary>
    /// A delegate left null makes its callback do nothing. Tests may replace one at any time, even
    /// from inside the callback itself.
    /// </summary>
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

    /// <summary>
    /// This and the next two callbacks log a fixed word without the object's name, so two Actors
    /// that hear of the same change add the same word twice.
    /// </summary>
    protected internal override void OnColliderEnter(Collider other) => CallbackLogTest.LogEvent("enter");

    protected internal override void OnColliderExit(Collider other) => CallbackLogTest.LogEvent("exit");

    protected internal override void OnFocusChange(bool focused) => CallbackLogTest.LogEvent(focused ? "focused" : "unfocused");
}
