namespace Engine;

/// <summary>Destroyed objects, whose OnDisable and OnRemove run at the end of the frame.</summary>
internal static class RemovalQueue
{
    private static readonly List<EngineObject> _destroyed = [];

    public static void Add(EngineObject destroyed) => _destroyed.Add(destroyed);

    public static void Run()
    {
        for (int i = 0; i < _destroyed.Count; i++) // the list grows while listeners destroy more
            switch (_destroyed[i])
            {
                case SceneObject sceneObject:
                    sceneObject.Remove();
                    break;
                case Component component:
                    component.sceneObject.RemoveComponent(component);
                    break;
                case Asset asset:
                    FieldPlan.Of(asset.GetType()).Release(asset);
                    break;
            }
        _destroyed.Clear();
    }
}
