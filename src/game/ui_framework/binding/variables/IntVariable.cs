/*
 * Integer variables and lists of them, as sheets declare them; a single one may carry a starting
 * value, so openChest(-1) starts at -1 and plain coins at 0.
 */
namespace UIDesigner;

public sealed class IntVariable : SettableSingleVariable<int>
{
    public IntVariable() { }

    /// <summary>
    /// Writes the field directly, so nothing is notified.
    /// </summary>
    public IntVariable(int defaultValue) => _value = defaultValue;
}

public sealed class IntListVariable : DatalessListVariable<int, IntVariable>;

public sealed class IntVariableData : VariableDataDefaultValue<int>;

public sealed class IntVariableTypeCollection : SerializedVariableTypeCollection<IntVariable, IntVariableData>
{
    protected override IntVariable CreateVariable(IntVariableData data) => new(data.defaultValue);
}

public sealed class IntListVariableTypeCollection : DatalessSerializedVariableTypeCollection<IntListVariable>;
