using System.Collections;
using System.Globalization;

namespace Engine;

/// <summary>{name=value}: a dictionary. A variant adds entries.</summary>
internal sealed class DictionaryType : FieldType
{
    private readonly Type _type;
    private readonly FieldType _key;
    private readonly FieldType _value;

    public DictionaryType(Type type)
    {
        _type = type;
        _key = Of(type.GetGenericArguments()[0]);
        _value = Of(type.GetGenericArguments()[1]);
    }

    public override string wanted => "names with their values in { }";
    public override bool takesNone => true;
    public override bool isShared => false;
    public override bool holdsRecords => _value.holdsRecords;

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind != ValueKind.Record || value.text != "")
            return scope.Refuse(value, wanted);
        var map = (IDictionary)Activator.CreateInstance(_type)!;
        foreach (var (name, written, place) in value.fields)
        {
            object? key = null,
                item = null;
            if (ReadKey(name, place, scope, ref key) && scope.Read(written, _value, ref item))
                map[key!] = item;
        }
        result = map;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer)
    {
        writer.OpenBrace();
        int count = 0;
        foreach (DictionaryEntry entry in (IDictionary)value)
        {
            if (count++ > 0)
                writer.Append(" ");
            if (entry.Key is string name)
                writer.AppendName(name);
            else
                _key.Write(entry.Key, null, writer);
            writer.Append("=");
            writer.AppendValue(_value, entry.Value, null);
        }
        writer.CloseBrace();
    }

    public override bool AreEqual(object? left, object? right, CopyContext context)
    {
        if (left is not IDictionary some || right is not IDictionary others || some.Count != others.Count)
            return left == right;
        foreach (DictionaryEntry entry in some)
            if (!others.Contains(entry.Key) || !_value.AreEqual(entry.Value, others[entry.Key], context))
                return false;
        return true;
    }

    public override object? Copy(object? value, object? present, CopyContext context)
    {
        if (value is not IDictionary map)
            return null;
        var old = context.fillsInPlace ? (IDictionary?)present : null;
        var copy = (IDictionary)Activator.CreateInstance(_type)!;
        foreach (DictionaryEntry entry in map)
            copy[entry.Key] = _value.Copy(entry.Value, old?[entry.Key], context);
        if (old is null)
            return copy;
        old.Clear();
        foreach (DictionaryEntry entry in copy)
            old[entry.Key] = entry.Value;
        return old;
    }

    public override void VisitRecords(object value, Action<object> visit)
    {
        foreach (var item in ((IDictionary)value).Values)
            if (item is not null)
                _value.VisitRecords(item, visit);
    }

    private bool ReadKey(string name, SheetPlace place, SheetScope scope, ref object? key)
    {
        bool isNumber = double.TryParse(name, CultureInfo.InvariantCulture, out double number) && _key is not StringType;
        SheetValue written = isNumber ? new(ValueKind.Number, place) { number = number } : new(ValueKind.Word, place) { text = name };
        return scope.Read(written, _key, ref key);
    }
}
