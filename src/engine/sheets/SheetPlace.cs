namespace Engine;

/// <summary>A position in a sheet, for error messages.</summary>
public readonly record struct SheetPlace(string file, int line, int column)
{
    public override string ToString() => $"{file}:{line}:{column}";
}
