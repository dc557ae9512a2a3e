namespace UIDesigner;

/// <summary>A list of variables. Those that an update leaves in the list stay the same ones, with their listeners.</summary>
public abstract class ListVariable<T> : Variable
    where T : Variable
{
    private readonly List<T> _value = [];
    private int _updates;

    public int count => _value.Count;

    /// <summary>None outside of the list.</summary>
    public T? this[int index] => (uint)index < (uint)_value.Count ? _value[index] : null;

    /// <summary>Makes or drops variables at the end, and tells nobody.</summary>
    public void UpdateValueCount(int count)
    {
        while (_value.Count > Math.Max(0, count))
        {
            var last = _value[^1];
            _value.RemoveAt(_value.Count - 1);
            last.Destroy();
        }
        while (_value.Count < count)
            _value.Add(CreateVariable());
    }

    protected abstract T CreateVariable();

    /// <summary>To be called before the variables are set. A listener may set newer values meanwhile, and what follows is out of date.</summary>
    private protected int BeginUpdate(int count)
    {
        UpdateValueCount(count);
        return ++_updates;
    }

    private protected bool IsLast(int update) => update == _updates;

    /// <summary>The list is told of last, and always.</summary>
    private protected void EndUpdate(int update)
    {
        if (IsLast(update))
            OnVariableUpdated();
    }
}

/// <summary>A list of plain values.</summary>
public abstract class DatalessListVariable<T, U> : ListVariable<U>
    where U : SettableSingleVariable<T>, new()
{
    public void Update(IReadOnlyList<T?> values)
    {
        int update = BeginUpdate(values.Count);
        for (int i = 0; i < values.Count && IsLast(update); i++)
            this[i]?.SetValue(values[i]);
        EndUpdate(update);
    }

    protected override U CreateVariable() => new();
}
