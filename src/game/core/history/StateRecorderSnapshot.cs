namespace Utilities;

/// <summary>The states before and after a point in time, and the interpolation factor between them.</summary>
public readonly record struct StateRecorderSnapshot<T>(T? previousState, T? nextState, float normalizedTime)
    where T : class;
