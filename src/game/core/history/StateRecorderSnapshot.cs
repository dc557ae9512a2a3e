namespace Utilities;

/// <summary>The two states around a moment, and how far between them it lies.</summary>
public readonly record struct StateRecorderSnapshot<T>(T? previousState, T? nextState, float normalizedTime)
    where T : class;
