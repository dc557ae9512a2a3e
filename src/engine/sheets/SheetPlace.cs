namespace Engine;

/// <summary>Where something is written.</summary>
public readonly record struct SheetPlace(string file, int line, int column)
{
    public override string ToString() => $"{file}:{line}:{column}";
}
