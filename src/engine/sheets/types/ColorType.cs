namespace Engine;

/// <summary>#ff8800 or #ff880080; components that do not fit a byte as (1, 0.5, 0, 1).</summary>
internal sealed class ColorType(Type type) : FieldType
{
    private readonly StructType _parts = new(type);

    public override string wanted => "a colour, #rrggbb or #rrggbbaa";

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind == ValueKind.Tuple)
            return _parts.Read(value, scope, ref result);
        if (value.kind != ValueKind.Color)
            return scope.Refuse(value, wanted);
        uint digits = (uint)value.number;
        var color = new Color32((byte)(digits >> 24), (byte)(digits >> 16), (byte)(digits >> 8), (byte)digits);
        result = type == typeof(Color) ? (Color)color : color;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer)
    {
        if (value is Color32 exact)
            writer.Append(exact.ToString());
        else if ((Color)(Color32)(Color)value == (Color)value)
            writer.Append(((Color32)(Color)value).ToString());
        else
            _parts.Write(value, standard, writer);
    }
}
