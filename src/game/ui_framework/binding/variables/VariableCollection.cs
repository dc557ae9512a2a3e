namespace UIDesigner;

/// <summary>
/// Named variables of thirteen types. A name that the sheet does not declare reads as the default value, and setting it
/// does nothing.
/// </summary>
public abstract class VariableCollection : Asset
{
    public CustomObjectVariableTypeCollection customObjectVariables = new();
    public CustomObjectListVariableTypeCollection customObjectListVariables = new();
    public BoolVariableTypeCollection boolVariables = new();
    public BoolListVariableTypeCollection boolListVariables = new();
    public DateTimeVariableTypeCollection dateTimeVariables = new();
    public FloatVariableTypeCollection floatVariables = new();
    public FloatListVariableTypeCollection floatListVariables = new();
    public IntVariableTypeCollection intVariables = new();
    public IntListVariableTypeCollection intListVariables = new();
    public SpriteVariableTypeCollection spriteVariables = new();
    public SpriteListVariableTypeCollection spriteListVariables = new();
    public StringVariableTypeCollection stringVariables = new();
    public StringListVariableTypeCollection stringListVariables = new();

    /// <summary>All variables of one type.</summary>
    internal VariableTypeCollection<T> GetVariables<T>()
        where T : Variable =>
        boolVariables as VariableTypeCollection<T>
        ?? boolListVariables as VariableTypeCollection<T>
        ?? intVariables as VariableTypeCollection<T>
        ?? intListVariables as VariableTypeCollection<T>
        ?? floatVariables as VariableTypeCollection<T>
        ?? floatListVariables as VariableTypeCollection<T>
        ?? stringVariables as VariableTypeCollection<T>
        ?? stringListVariables as VariableTypeCollection<T>
        ?? spriteVariables as VariableTypeCollection<T>
        ?? spriteListVariables as VariableTypeCollection<T>
        ?? dateTimeVariables as VariableTypeCollection<T>
        ?? customObjectVariables as VariableTypeCollection<T>
        ?? (VariableTypeCollection<T>)(VariableTypeCollection)customObjectListVariables;

    public bool GetBool(string variableName) => boolVariables[variableName]?.value ?? false;

    /// <summary>The present time when there is no such variable.</summary>
    public DateTime GetDateTime(string variableName) => dateTimeVariables[variableName]?.value ?? UtcClock.now;

    public float GetFloat(string variableName) => floatVariables[variableName]?.value ?? 0;

    public int GetInt(string variableName) => intVariables[variableName]?.value ?? 0;

    public Sprite? GetSprite(string variableName) => spriteVariables[variableName]?.value;

    /// <summary>Null before it is first set; empty when there is no such variable.</summary>
    public string? GetString(string variableName) => stringVariables[variableName] is { } variable ? variable.value : "";

    public void Set(string variableName, bool value) => boolVariables[variableName]?.SetValue(value);

    public void Set(string variableName, DateTime value) => dateTimeVariables[variableName]?.SetValue(value);

    public void Set(string variableName, float value) => floatVariables[variableName]?.SetValue(value);

    public void Set(string variableName, int value) => intVariables[variableName]?.SetValue(value);

    public void Set(string variableName, Sprite? value) => spriteVariables[variableName]?.SetValue(value);

    public void Set(string variableName, string? value) => stringVariables[variableName]?.SetValue(value);

    public void UpdateList(string variableName, IReadOnlyList<bool> values) => boolListVariables[variableName]?.Update(values);

    public void UpdateList(string variableName, IReadOnlyList<float> values) => floatListVariables[variableName]?.Update(values);

    public void UpdateList(string variableName, IReadOnlyList<int> values) => intListVariables[variableName]?.Update(values);

    public void UpdateList(string variableName, IReadOnlyList<Sprite?> values) => spriteListVariables[variableName]?.Update(values);

    public void UpdateList(string variableName, IReadOnlyList<string?> values) => stringListVariables[variableName]?.Update(values);

    /// <summary>The function writes each item into its record.</summary>
    public void UpdateList<T>(string variableName, IReadOnlyList<T> items, Action<T, CustomObject> initializationFunction) =>
        customObjectListVariables[variableName]?.Update(items, initializationFunction);
}

/// <summary>A record: the variables of one object, or of one list row. The asset is a template, and each object gets a copy.</summary>
public sealed class CustomObject : VariableCollection;
