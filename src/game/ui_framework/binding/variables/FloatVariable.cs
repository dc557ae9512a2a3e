/*
 * Float variables, alone and in lists, and the collections that create them from their
 * declarations.
 */
namespace UIDesigner;

public sealed class FloatVariable : SettableSingleVariable<float>
{
    /// <summary>
    /// Starts at 0.
    /// </summary>
    public FloatVariable() { }

    public FloatVariable(float defaultValue) => _value = defaultValue;
}

public sealed class FloatListVariable : DatalessListVariable<float, FloatVariable>;

public sealed class FloatVariableData : VariableDataDefaultValue<float>;

public sealed class FloatVariableTypeCollection : SerializedVariableTypeCollection<FloatVariable, FloatVariableData>
{
    /// <summary>
    /// Each call makes a new variable, so collections built from the same data share the default
    /// but not later changes.
    /// </summary>
    protected override FloatVariable CreateVariable(FloatVariableData data) => new(data.defaultValue);
}

public sealed class FloatListVariableTypeCollection : DatalessSerializedVariableTypeCollection<FloatListVariable>;
