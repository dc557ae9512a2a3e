namespace UIDesigner;

/// <summary>A date and time. A change of its DateTimeKind alone does not count as a change.</summary>
public sealed class DateTimeVariable : SettableSingleVariable<DateTime>;

public sealed class DateTimeVariableTypeCollection : DatalessSerializedVariableTypeCollection<DateTimeVariable>;
