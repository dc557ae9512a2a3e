namespace UIDesigner;

/// <summary>All variables of one type in a collection.</summary>
public abstract class VariableTypeCollection
{
    /// <summary>As the sheet declares them.</summary>
    public abstract IEnumerable<string> GetVariableNames();
}

public abstract class VariableTypeCollection<T> : VariableTypeCollection
    where T : Variable
{
    private protected readonly Dictionary<string, T> variables = [];

    /// <summary>Null when there is no variable of that name.</summary>
    public T? this[string? name] => name is null ? null : variables.GetValueOrDefault(name);

    public T? this[VariableName<T> variable] => this[variable.name];
}

/// <summary>Variables that a sheet declares, as in [coins, openChest(-1)]. When two share a name, the first one wins.</summary>
public abstract class SerializedVariableTypeCollection<T, U> : VariableTypeCollection<T>, IAuthoredValue, IAuthoredRecord
    where T : Variable
    where U : VariableData, new()
{
    [Authored]
    private U[] _variableData = [];

    public override IEnumerable<string> GetVariableNames() => _variableData.Select(static data => data.name);

    public bool Read(SheetValue value, SheetScope scope)
    {
        if (value.kind != ValueKind.List)
        {
            scope.Error(value, "a list of variables expected, as in [coins, gems]");
            return false;
        }
        _variableData = [.. value.items.Select(static _ => new U())];
        for (int i = 0; i < _variableData.Length; i++)
            if (!_variableData[i].Read(value.items[i], scope))
                return false;
        return true;
    }

    public void Write(SheetWriter writer)
    {
        writer.Append("[");
        for (int i = 0; i < _variableData.Length; i++)
        {
            writer.AppendSeparator(i);
            _variableData[i].Write(writer);
        }
        writer.Append("]");
    }

    /// <summary>Hot reload only adds variables: existing ones keep their values and listeners.</summary>
    public void OnAfterDeserialize()
    {
        foreach (var data in _variableData)
            if (data.name != "" && !variables.ContainsKey(data.name))
                variables.Add(data.name, CreateVariable(data));
    }

    protected abstract T CreateVariable(U data);
}

/// <summary>Variables that start with the default value of their type.</summary>
public abstract class DatalessSerializedVariableTypeCollection<T> : SerializedVariableTypeCollection<T, VariableData>
    where T : Variable, new()
{
    protected override T CreateVariable(VariableData data) => new();
}
