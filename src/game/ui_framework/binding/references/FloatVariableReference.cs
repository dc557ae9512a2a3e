/*
 * Directs lookups of floats and of whole float lists to the matching part of a collection.
 */
namespace UIDesigner;

public sealed class FloatVariableReference : SettableVariableReference<float, FloatVariable>
{
    /// <summary>
    /// Called for the declared variables and for the live collection, so it must read from the
    /// argument.
    /// </summary>
    protected override VariableTypeCollection<FloatVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.floatVariables;
}

public sealed class FloatListVariableReference : ListVariableReference<FloatVariable, FloatListVariable>
{
    protected override VariableTypeCollection<FloatListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.floatListVariables;
}
