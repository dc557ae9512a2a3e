using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>3. An int can also be a layer mask, by names or numbers: [Wall, 13].</summary>
internal sealed class IntegerType<T> : FieldType
    where T : struct, IBinaryInteger<T>, IMinMaxValue<T>
{
    private static readonly double _least = double.CreateTruncating(T.MinValue);
    private static readonly double _most = double.CreateTruncating(T.MaxValue);

    public override string wanted => $"a whole number from {T.MinValue} to {T.MaxValue}";

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind == ValueKind.List && typeof(T) == typeof(int))
            return ReadMask(value, scope, ref result);
        if (value.kind != ValueKind.Number || !TryGet(value, out var number))
            return scope.Refuse(value, wanted);
        result = number;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) =>
        writer.Append(((T)value).ToString(null, CultureInfo.InvariantCulture));

    private static bool TryGet(SheetValue value, out T number)
    {
        number = default;
        if (value.text != "")
            return T.TryParse(value.text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number);
        if (value.number != Math.Floor(value.number) || value.number < _least || value.number > _most)
            return false;
        number = T.CreateTruncating(value.number);
        return true;
    }

    private static bool ReadMask(SheetValue value, SheetScope scope, ref object? result)
    {
        int mask = 0;
        foreach (var item in value.items)
            if (scope.ReadLayer(item, out int layer))
                mask |= 1 << layer;
            else
                return false;
        result = mask;
        return true;
    }
}
