namespace UIDesigner;

/// <summary>Null until it is set, which is not the same as empty.</summary>
public sealed class StringVariable : SettableSingleVariable<string>;

public sealed class StringListVariable : DatalessListVariable<string, StringVariable>;

public sealed class StringVariableTypeCollection : DatalessSerializedVariableTypeCollection<StringVariable>;

public sealed class StringListVariableTypeCollection : DatalessSerializedVariableTypeCollection<StringListVariable>;
