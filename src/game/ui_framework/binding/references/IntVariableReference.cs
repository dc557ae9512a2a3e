/*
 * Directs lookups of ints, of int lists and of single list elements to the matching part of a
 * collection.
 */
namespace UIDesigner;

public sealed class IntVariableReference : SettableVariableReference<int, IntVariable>
{
    protected override VariableTypeCollection<IntVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.intVariables;
}

public sealed class IntListVariableReference : ListVariableReference<IntVariable, IntListVariable>
{
    protected override VariableTypeCollection<IntListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.intListVariables;
}

/// <summary>
/// Reads as 0 while the list or the element is missing, which a caller cannot tell from a stored 0.
/// </summary>
public sealed class IntListSingleVariableReference : ListSettableVariableReference<int, IntVariable, IntListVariable>
{
    protected override VariableTypeCollection<IntListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.intListVariables;
}
