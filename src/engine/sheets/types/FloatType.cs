using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>1.5, also Infinity and NaN.</summary>
internal sealed class FloatType<T> : FieldType
    where T : struct, IBinaryFloatingPointIeee754<T>
{
    public override string wanted => "a number";

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind == ValueKind.Number)
            result = T.CreateTruncating(value.number);
        else if (value is { kind: ValueKind.Word, text: "Infinity" or "NaN" })
            result = T.Parse(value.text, CultureInfo.InvariantCulture);
        else
            return scope.Refuse(value, wanted);
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) =>
        writer.Append(((T)value).ToString(null, CultureInfo.InvariantCulture));
}
