namespace Engine;

/// <summary>Common; flags as a list, [Tank, Projectile]. Values without a name as a number.</summary>
internal sealed class EnumType(Type type) : FieldType
{
    private readonly bool _isSet = type.IsDefined(typeof(FlagsAttribute), inherit: false);

    public override string wanted => $"a {type.Name}";

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        switch (value.kind)
        {
            case ValueKind.Word:
                if (Enum.IsDefined(type, value.text))
                {
                    result = Enum.Parse(type, value.text);
                    return true;
                }
                scope.Error(value, $"{type.Name} has no '{value.text}'{NearestName.Suggest(value.text, Enum.GetNames(type))}");
                return false;
            case ValueKind.Number:
                if (!FieldType.Of(Enum.GetUnderlyingType(type)).Read(value, scope, ref result))
                    return false;
                result = Enum.ToObject(type, result!);
                if (_isSet || Enum.IsDefined(type, result))
                    return true;
                scope.Error(value, $"{type.Name} has no {value}");
                return false;
            case ValueKind.List when _isSet:
                return ReadSet(value, scope, ref result);
            default:
                return scope.Refuse(value, _isSet ? $"names of {type.Name} in [ ]" : wanted);
        }
    }

    public override void Write(object value, object? standard, SheetWriter writer)
    {
        var text = value.ToString()!; // names with commas between them, or a number
        writer.Append(text.Contains(',') ? $"[{text}]" : text);
    }

    private bool ReadSet(SheetValue value, SheetScope scope, ref object? result)
    {
        ulong bits = 0;
        foreach (var item in value.items)
        {
            object? flag = null;
            if (!Read(item, scope, ref flag))
                return false;
            bits |= ToBits(flag!);
        }
        result = Enum.ToObject(type, bits);
        return true;
    }

    private static ulong ToBits(object flag) =>
        Convert.GetTypeCode(flag) is TypeCode.UInt64 ? Convert.ToUInt64(flag) : unchecked((ulong)Convert.ToInt64(flag));
}
