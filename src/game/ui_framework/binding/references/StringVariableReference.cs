/*
 * Directs lookups of strings, of string lists and of single list elements to the matching part of
 * a collection.
 */
namespace UIDesigner;

public sealed class StringVariableReference : SettableVariableReference<string, StringVariable>
{
    protected override VariableTypeCollection<StringVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.stringVariables;
}

public sealed class StringListVariableReference : ListVariableReference<StringVariable, StringListVariable>
{
    protected override VariableTypeCollection<StringListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.stringListVariables;
}

/// <summary>
/// Reads as null, not as empty text, while the list or the element is missing.
/// </summary>
public sealed class StringListSingleVariableReference : ListSettableVariableReference<string, StringVariable, StringListVariable>
{
    protected override VariableTypeCollection<StringListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.stringListVariables;
}
