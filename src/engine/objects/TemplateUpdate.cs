namespace Engine;

/// <summary>Lets a template take over a newer reading of itself in place, so that links to it stay good.</summary>
internal static class TemplateUpdate
{
    /// <summary>The context knows which parts of the newer one are parts of the old.</summary>
    public static void Become(this SceneObject old, SceneObject newer, CopyContext context)
    {
        old.layer = newer.layer;
        old.SetActiveSelfSilently(newer.activeSelf);
        old.componentList.Clear();
        foreach (var component in newer.componentList) old.componentList.Add(TakeOver(component, old, context));
        old.transform = (Transform)old.componentList[0];
        while (old.transform.childCount > 0) old.transform.Detach(old.transform.GetChild(0));
        while (newer.transform.childCount > 0)
        {
            var child = newer.transform.GetChild(0);
            newer.transform.Detach(child);
            old.transform.Attach(child);
            Relink(child.sceneObject, context);
        }
    }

    private static Component TakeOver(Component component, SceneObject owner, CopyContext context)
    {
        var known = (Component)context.Map(component)!;
        if (known is Transform transform) transform.CopyPose((Transform)component);
        else component.type.plan.Copy(component, known, context);
        known.sceneObject = owner;
        return known;
    }

    private static void Relink(SceneObject sceneObject, CopyContext context)
    {
        foreach (var component in sceneObject.componentList)
            if (component is not Transform) component.type.plan.Copy(component, component, context);
        for (int i = 0; i < sceneObject.transform.childCount; i++) Relink(sceneObject.transform.GetChild(i).sceneObject, context);
    }
}
