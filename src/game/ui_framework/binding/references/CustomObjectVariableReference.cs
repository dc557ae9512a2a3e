/*
 * Points references at the records, or the lists of records, of a collection, where the base
 * classes look them up by name.
 */
namespace UIDesigner;

public sealed class CustomObjectVariableReference : SingleVariableReference<CustomObject, CustomObjectVariable>
{
    protected override VariableTypeCollection<CustomObjectVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.customObjectVariables;
}

public sealed class CustomObjectListVariableReference : ListVariableReference<CustomObjectVariable, CustomObjectListVariable>
{
    protected override VariableTypeCollection<CustomObjectListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.customObjectListVariables;
}

/// <summary>
/// Not settable, unlike the element references of plain values: CustomObjectVariable has no setter,
/// so a record is changed through its own variables and not replaced.
/// </summary>
public sealed class CustomObjectListSingleVariableReference
    : ListSingleVariableReference<CustomObject, CustomObjectVariable, CustomObjectListVariable>
{
    protected override VariableTypeCollection<CustomObjectListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.customObjectListVariables;
}
