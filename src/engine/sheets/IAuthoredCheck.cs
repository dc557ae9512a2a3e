namespace Engine;

/// <summary>A component or asset whose fields can each be right and still not fit together.</summary>
public interface IAuthoredCheck
{
    /// <summary>Runs when all fields are set. The first mistake, to be reported with its line, or null.</summary>
    SheetMistake? FindMistake();
}

/// <param name="at">The component or asset whose line is wrong.</param>
public readonly record struct SheetMistake(EngineObject at, string text);
