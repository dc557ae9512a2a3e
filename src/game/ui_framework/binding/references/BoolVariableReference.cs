/*
 * Tells the reference base classes where a collection keeps its bools and its lists of bools. The
 * bases do the rest: they look the name up there, observe what they find and notify.
 */
namespace UIDesigner;

public sealed class BoolVariableReference : SettableVariableReference<bool, BoolVariable>
{
    protected override VariableTypeCollection<BoolVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.boolVariables;
}

public sealed class BoolListVariableReference : ListVariableReference<BoolVariable, BoolListVariable>
{
    protected override VariableTypeCollection<BoolListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.boolListVariables;
}

public sealed class BoolListSingleVariableReference : ListSettableVariableReference<bool, BoolVariable, BoolListVariable>
{
    /// <summary>
    /// Returns the lists, not the bools: the base finds the list by name first and then picks the
    /// element by index.
    /// </summary>
    protected override VariableTypeCollection<BoolListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.boolListVariables;
}
