/*
 * Finds a date variable by name among the dateTimeVariables of a collection.
 */
namespace UIDesigner;

public sealed class DateTimeVariableReference : SettableVariableReference<DateTime, DateTimeVariable>
{
    protected override VariableTypeCollection<DateTimeVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.dateTimeVariables;
}
