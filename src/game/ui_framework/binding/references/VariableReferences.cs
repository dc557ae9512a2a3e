/*
 * Closes the generic reference classes over the concrete variable types. The bodies are empty
 * because VariableReference<T> finds the right part of a collection from its type argument,
 * through GetVariables<T>. The type arguments therefore decide everything: what is looked up,
 * which type name an error shows and what value has.
 */
namespace UIDesigner;

// References to the variables of each type, to whole lists of them, and to one element of a list.

public sealed class BoolVariableReference : SettableVariableReference<bool, BoolVariable>;

public sealed class BoolListVariableReference : ListVariableReference<BoolVariable, BoolListVariable>;

/// <summary>
/// The arguments are the value, the element and the list, in that order. The last one is looked up
/// by name, the second by index.
/// </summary>
public sealed class BoolListSingleVariableReference : ListSettableVariableReference<bool, BoolVariable, BoolListVariable>;

public sealed class IntVariableReference : SettableVariableReference<int, IntVariable>;

public sealed class IntListVariableReference : ListVariableReference<IntVariable, IntListVariable>;

public sealed class IntListSingleVariableReference : ListSettableVariableReference<int, IntVariable, IntListVariable>;

public sealed class FloatVariableReference : SettableVariableReference<float, FloatVariable>;

public sealed class FloatListVariableReference : ListVariableReference<FloatVariable, FloatListVariable>;

public sealed class StringVariableReference : SettableVariableReference<string, StringVariable>;

public sealed class StringListVariableReference : ListVariableReference<StringVariable, StringListVariable>;

public sealed class StringListSingleVariableReference : ListSettableVariableReference<string, StringVariable, StringListVariable>;

public sealed class SpriteVariableReference : SettableVariableReference<Sprite, SpriteVariable>;

public sealed class SpriteListVariableReference : ListVariableReference<SpriteVariable, SpriteListVariable>;

public sealed class SpriteListSingleVariableReference : ListSettableVariableReference<Sprite, SpriteVariable, SpriteListVariable>;

public sealed class DateTimeVariableReference : SettableVariableReference<DateTime, DateTimeVariable>;

/// <summary>
/// Derives from the base without SetValue, since CustomObjectVariable does not meet the constraint
/// of the settable one.
/// </summary>
public sealed class CustomObjectVariableReference : SingleVariableReference<CustomObject, CustomObjectVariable>;

public sealed class CustomObjectListVariableReference : ListVariableReference<CustomObjectVariable, CustomObjectListVariable>;

public sealed class CustomObjectListSingleVariableReference
    : ListSingleVariableReference<CustomObject, CustomObjectVariable, CustomObjectListVariable>;
