namespace Utilities.Singletons;

/// <summary>
/// Runs routines for code without a component, or whose component may be hidden meanwhile. They end with the scene.
/// </summary>
public sealed class RoutineHelper : SingletonBehaviour<RoutineHelper>
{
    protected override bool keepAcrossScenes => false;

    /// <summary>The first step runs at once. None while scenes are taken down.</summary>
    public static Routine? StartRoutineOnInstance(Steps routine) => instance.OrNull()?.StartRoutine(routine);

    public static void EndRoutineOnInstance(Steps routine) => instance.OrNull()?.StopRoutine(routine);

    public static void EndRoutineOnInstance(Routine? routine) => instance.OrNull()?.StopRoutine(routine);
}
