namespace UIDesigner;

/// <summary>An observable list of variables. Elements that remain after an update are the same objects and keep their listeners.</summary>
public abstract class ListVariable<T> : Variable
    where T : Variable
{
    private readonly List<T> _value = [];
    private int _updates;

    public int count => _value.Count;

    /// <summary>Null when the index is out of range.</summary>
    public T? this[int index] => (uint)index < (uint)_value.Count ? _value[index] : null;

    /// <summary>Adds or removes variables at the end, without notifying.</summary>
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

    /// <summary>
    /// Call it before setting the elements. A listener may start a newer update meanwhile, which makes this one stale:
    /// see IsLast.
    /// </summary>
    private protected int BeginUpdate(int count)
    {
        UpdateValueCount(count);
        return ++_updates;
    }

    private protected bool IsLast(int update) => update == _updates;

    /// <summary>Notifies the list's listeners, after those of the elements, even if nothing has changed.</summary>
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
