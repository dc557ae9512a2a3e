namespace Engine;

public enum ValueKind : byte
{
    Word,
    Text,
    Number,
    Color,
    Tuple,
    List,
    Record,
    Call,

    /// <summary>A syntax error, already reported.</summary>
    Broken,
}

/// <summary>A parsed value of a sheet, not yet converted to a field's type.</summary>
public sealed class SheetValue(ValueKind kind, SheetPlace place)
{
    public readonly ValueKind kind = kind;
    public readonly SheetPlace place = place;

    /// <summary>
    /// The word or text. Of a record its type, if one is named; of a call the operation; of a number its digits, but only
    /// when they are too many for a double.
    /// </summary>
    public string text { get; init; } = "";

    /// <summary>The number; of a colour its eight hexadecimal digits.</summary>
    public double number { get; init; }

    /// <summary>What stands in the brackets of a tuple, list or call.</summary>
    public SheetValue[] items { get; init; } = [];

    /// <summary>What stands in the braces of a record.</summary>
    public SheetField[] fields { get; init; } = [];

    internal bool isNone => kind == ValueKind.Word && text == "none";

    /// <summary>The value for error messages.</summary>
    public override string ToString() =>
        kind switch
        {
            ValueKind.Word => $"'{text}'",
            ValueKind.Text => $"\"{text}\"",
            ValueKind.Number => text != "" ? text : number.ToString(),
            ValueKind.Color => "a colour",
            ValueKind.Tuple => "( )",
            ValueKind.List => "[ ]",
            ValueKind.Record => "{ }",
            _ => $"'{text}( )'",
        };

    /// <summary>Whether both have the same content, regardless of their places.</summary>
    internal bool Equals(SheetValue other)
    {
        if (kind != other.kind || text != other.text || !number.Equals(other.number) || items.Length != other.items.Length)
            return false;
        for (int i = 0; i < items.Length; i++)
            if (!items[i].Equals(other.items[i]))
                return false;
        return SheetField.AreEqual(fields, other.fields);
    }
}
