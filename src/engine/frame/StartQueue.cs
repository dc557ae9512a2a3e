namespace Engine;

/// <summary>The components that became active for the first time and still wait for their OnStart.</summary>
internal static class StartQueue
{
    public static bool any => _waiting.Count > 0;

    private static List<Component> _waiting = [];
    private static List<Component> _starting = [];

    public static void Add(Component component)
    {
        if (component.type.hasCalls)
            _waiting.Add(component);
        else
            component.started = true; // most scenery
    }

    /// <summary>Starts all that is new, and what appears through that: scene by scene, in each by start number, then by creation.</summary>
    public static void Run()
    {
        while (_waiting.Count > 0)
        {
            (_starting, _waiting) = (_waiting, _starting);
            _starting.Sort(static (left, right) => Compare(left, right));
            for (int i = 0; i < _starting.Count; i++)
                Start(_starting[i]);
            _starting.Clear();
        }
    }

    public static void Clear() => _waiting.Clear();

    private static int Compare(Component left, Component right)
    {
        int scenes = left.sceneObject.scene.number.CompareTo(right.sceneObject.scene.number);
        if (scenes != 0)
            return scenes;
        int orders = left.type.startOrder.CompareTo(right.type.startOrder);
        return orders != 0 ? orders : left.creation.CompareTo(right.creation);
    }

    private static void Start(Component component)
    {
        if (component.started || !component.isActive)
            return; // hidden again; it waits anew when it is shown
        component.started = true;
        if ((component.type.callbacks & Callbacks.Start) == 0)
            return;
        try
        {
            component.OnStart();
        }
        catch (Exception exception)
        {
            component.Report(exception);
        }
    }
}
