/*
 * Bool variables, alone and in lists, and the collections that create them from their
 * declarations. Only a single bool takes a default value from its data.
 */
namespace UIDesigner;

public sealed class BoolVariable : SettableSingleVariable<bool>
{
    public BoolVariable() { }

    /// <summary>
    /// Sets the field directly, as nothing can be listening yet.
    /// </summary>
    public BoolVariable(bool defaultValue) => _value = defaultValue;
}

public sealed class BoolListVariable : DatalessListVariable<bool, BoolVariable>;

public sealed class BoolVariableData : VariableDataDefaultValue<bool>;

public sealed class BoolVariableTypeCollection : SerializedVariableTypeCollection<BoolVariable, BoolVariableData>
{
    protected override BoolVariable CreateVariable(BoolVariableData data) => new(data.defaultValue);
}

public sealed class BoolListVariableTypeCollection : DatalessSerializedVariableTypeCollection<BoolListVariable>;
