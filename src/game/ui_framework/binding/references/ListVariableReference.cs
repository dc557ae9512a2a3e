/*
 * References to a whole list and to one of its elements. An element reference observes three
 * things: the list, the index and the element found. A change of list or index leads to
 * RefreshTargetVariable, which moves the subscription to the new element and notifies only if the
 * element is another one.
 */
namespace UIDesigner;

/// <summary>A reference to a whole list. It notifies on every update of the list.</summary>
public abstract class ListVariableReference<T, U> : VariableReference<U>
    where T : Variable
    where U : ListVariable<T>
{
    public int count => variable?.count ?? 0;
}

/// <summary>A reference to one element of a list. Sheets write the index in brackets, as in MenuVariables.names[row].</summary>
public abstract class ListSingleVariableReference<T, U, V> : ListVariableReference<U, V>
    where U : SingleVariable<T>
    where V : ListVariable<U>
{
    [Authored]
    private IntProviderReference _index = new();

    /// <summary>
    /// The element that NotifyListeners is subscribed to. Change it only together with that
    /// subscription, or the old element keeps notifying.
    /// </summary>
    private U? _targetVariable;

    public T? value => targetVariable is { } found ? found.value : default;

    protected U? targetVariable
    {
        get
        {
            // The lookup waits for the first use, since the sources are not known before reading
            // ends.
            InitializeOnce();
            return _targetVariable;
        }
    }

    public override bool Read(SheetValue value, SheetScope scope)
    {
        int bracket = value.text.IndexOf('[');
        // Also rejects a bracket at the start, which leaves no list name. Empty text stops at the
        // first test, so text[^1] is never reached.
        if (bracket <= 0 || value.text[^1] != ']')
        {
            scope.Error(value, "a variable of a list expected, as in MenuVariables.names[row]");
            return false;
        }
        // MenuVariables.names[row] gives the place row, read as a word; names[2] gives the number
        // 2.
        var place = value.text[(bracket + 1)..^1];
        var index = int.TryParse(place, out int number)
            ? new SheetValue(ValueKind.Number, value.place) { number = number }
            : new(ValueKind.Word, value.place) { text = place };
        // The brackets must go first, because the base splits at the last dot, which could be one
        // inside the index.
        return base.Read(new(value.kind, value.place) { text = value.text[..bracket] }, scope) && _index.Read(index, scope);
    }

    public override void Write(SheetWriter writer)
    {
        base.Write(writer);
        writer.Append("[");
        _index.Write(writer);
        writer.Append("]");
    }

    public override void Destroy()
    {
        base.Destroy();
        _index.RemoveValueChangedListener(OnIndexValueChanged);
        _targetVariable?.RemoveValueChangeListener(NotifyListeners);
        _targetVariable = null;
    }

    protected override void Initialize()
    {
        base.Initialize();
        // No immediate call is needed: if base.Initialize found a list, it has already chosen the
        // element.
        _index.AddValueChangedListener(OnIndexValueChanged, execute: false);
    }

    /// <summary>Does not notify when the element is still the same: the element itself notifies when its value changes.</summary>
    protected override void OnVariableUpdated() => RefreshTargetVariable();

    private void OnIndexValueChanged() => RefreshTargetVariable();

    private void RefreshTargetVariable()
    {
        var found = variable?[_index.value];
        if (found == _targetVariable)
            return;
        _targetVariable?.RemoveValueChangeListener(NotifyListeners);
        _targetVariable = found;
        // Either branch notifies once: a new element through execute, a missing one directly.
        if (found is not null)
            found.AddValueChangeListener(NotifyListeners, execute: true);
        else
            NotifyListeners();
    }
}

public abstract class ListSettableVariableReference<T, U, V> : ListSingleVariableReference<T, U, V>
    where U : SettableSingleVariable<T>
    where V : ListVariable<U>
{
    /// <summary>
    /// Does nothing when the list or the element is missing.
    /// </summary>
    public void SetValue(T? value) => targetVariable?.SetValue(value);
}
