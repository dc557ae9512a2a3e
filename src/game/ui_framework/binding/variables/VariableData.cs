/*
 * Parses one entry of a sheet's variable list and writes it back in the same notation. A plain
 * entry is only a name; the generic class also takes a name with one argument, the default value.
 */
namespace UIDesigner;

/// <summary>A variable as a sheet declares it, by its name alone.</summary>
public class VariableData
{
    [Authored]
    private string _name = "";

    public string name => _name;

    internal virtual bool Read(SheetValue value, SheetScope scope)
    {
        _name = value.text;
        if (value.kind is ValueKind.Word or ValueKind.Text)
            return true;
        scope.Error(value, "the name of a variable expected");
        return false;
    }

    internal virtual void Write(SheetWriter writer) => writer.AppendName(_name);
}

/// <summary>A declaration that may include an initial value, as in openChest(-1).</summary>
public abstract class VariableDataDefaultValue<T> : VariableData
{
    [Authored]
    private T? _defaultValue;

    public T? defaultValue => _defaultValue;

    internal override bool Read(SheetValue value, SheetScope scope)
    {
        // A call with no argument or several falls through to the base, which reports an error.
        if (value is not { kind: ValueKind.Call, items: [var written] })
            return base.Read(value, scope);
        // The name is passed on as a Word, since the base rejects a Call.
        return base.Read(new(ValueKind.Word, value.place) { text = value.text }, scope) && scope.Read(written, out _defaultValue);
    }

    internal override void Write(SheetWriter writer)
    {
        base.Write(writer);
        // A default equal to that of T is omitted: coins(0) is written as coins, which reads back
        // as 0.
        if (EqualityComparer<T>.Default.Equals(_defaultValue, default))
            return;
        writer.Append("(");
        writer.AppendValue(_defaultValue, typeof(T));
        writer.Append(")");
    }
}
