namespace UIDesigner;

/// <summary>A variable that holds a record of variables: a copy of the template, created on first access.</summary>
public sealed class CustomObjectVariable(CustomObject? template) : SingleVariable<CustomObject>
{
    internal CustomObject? template { get; } = template;

    public override CustomObject? value
    {
        get
        {
            if (_value == null && template != null)
                _value = Asset.Copy(template);
            return _value;
        }
    }

    public override void Destroy() => SceneObject.Destroy(_value);
}

/// <summary>A list of records, all copies of one template.</summary>
public sealed class CustomObjectListVariable(CustomObject? template) : ListVariable<CustomObjectVariable>
{
    internal CustomObject? template { get; } = template;

    /// <summary>The function writes each item into its record.</summary>
    public void Update<T>(IReadOnlyList<T> items, Action<T, CustomObject> initializationFunction)
    {
        int update = BeginUpdate(items.Count);
        for (int i = 0; i < items.Count && IsLast(update); i++)
            if (this[i]?.value is { } record)
                initializationFunction(items[i], record);
        EndUpdate(update);
    }

    protected override CustomObjectVariable CreateVariable() => new(template);
}

/// <summary>Declares a record, or a list of records, with the template to copy, as in friend(Friend).</summary>
public sealed class CustomObjectVariableData : VariableDataDefaultValue<CustomObject>
{
    public CustomObject? customObject => defaultValue;

    internal override bool Read(SheetValue value, SheetScope scope)
    {
        if (!base.Read(value, scope))
            return false;
        if (customObject is null)
            scope.Error(value, $"the record that '{name}' copies is missing, as in {name}(Record)");
        return customObject is not null;
    }
}

public sealed class CustomObjectVariableTypeCollection : SerializedVariableTypeCollection<CustomObjectVariable, CustomObjectVariableData>
{
    protected override CustomObjectVariable CreateVariable(CustomObjectVariableData data) => new(data.customObject);
}

public sealed class CustomObjectListVariableTypeCollection
    : SerializedVariableTypeCollection<CustomObjectListVariable, CustomObjectVariableData>
{
    protected override CustomObjectListVariable CreateVariable(CustomObjectVariableData data) => new(data.customObject);
}
