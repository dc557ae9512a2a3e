namespace Utilities.Singletons;

/// <summary>Runs coroutines for code without a component, or whose component may become inactive. They end with the scene.</summary>
public sealed class RoutineHelper : SingletonBehaviour<RoutineHelper>
{
    protected override bool keepAcrossScenes => false;

    /// <summary>The first step runs at once. Returns null while scenes are unloaded.</summary>
    public static Routine? StartRoutineOnInstance(Steps routine) => instance.OrNull()?.StartRoutine(routine);

    public static void EndRoutineOnInstance(Steps routine) => instance.OrNull()?.StopRoutine(routine);

    public static void EndRoutineOnInstance(Routine? routine) => instance.OrNull()?.StopRoutine(routine);
}
