namespace UIDesigner;

/// <summary>A moment; whether it is told in universal or local time makes no difference to it.</summary>
public sealed class DateTimeVariable : SettableSingleVariable<DateTime>;

public sealed class DateTimeVariableTypeCollection : DatalessSerializedVariableTypeCollection<DateTimeVariable>;
