namespace Engine;

/// <summary>One name=value in a sheet.</summary>
public readonly record struct SheetField(string name, SheetValue value, SheetPlace place)
{
    internal static bool AreEqual(SheetField[] some, SheetField[] others)
    {
        if (some.Length != others.Length)
            return false;
        for (int i = 0; i < some.Length; i++)
            if (some[i].name != others[i].name || !some[i].value.Equals(others[i].value))
                return false;
        return true;
    }
}
