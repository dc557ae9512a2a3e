namespace Engine;

/// <summary>A mistake in a sheet, and where it is.</summary>
public sealed record SheetError(SheetPlace place, string text)
{
    public override string ToString() => $"{place}: {text}";
}
