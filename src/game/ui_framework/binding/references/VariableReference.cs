namespace UIDesigner;

/// <summary>
/// A reference to a variable, which it finds by name and observes. It looks once in a global collection, or in the
/// record of a provider, and again whenever the provider changes. Without a variable it reads as the default value.
/// Sheets write MenuVariables.coins, or friend.name with a provider called friend.
/// </summary>
public abstract class VariableReference : IAuthoredValue
{
    [Authored]
    private protected VariableCollectionProvider? _contextProvider;

    [Authored]
    private protected GlobalVariableCollection? _variableCollection;

    [Authored]
    private protected string _name = "";

    private Listeners _listeners;
    private bool _initialized;

    /// <param name="execute">Also calls the listener right away.</param>
    public void AddValueChangeListener(Action? listener, bool execute)
    {
        InitializeOnce();
        _listeners.Add(listener, execute);
    }

    public void RemoveValueChangeListener(Action? listener) => _listeners.Remove(listener);

    public void NotifyListeners() => _listeners.Notify();

    public virtual bool Read(SheetValue value, SheetScope scope)
    {
        int dot = value.text.LastIndexOf('.');
        if (dot <= 0 || value.kind is not (ValueKind.Word or ValueKind.Text))
        {
            scope.Error(value, "a variable expected, as in MenuVariables.coins");
            return false;
        }
        var sourceName = value.text[..dot];
        var name = value.text[(dot + 1)..];
        if (scope.Find<IVariableSource>(value, sourceName) is not { } source)
            return false;
        _variableCollection = source as GlobalVariableCollection;
        _contextProvider = source as VariableCollectionProvider;
        _name = name;
        scope.AfterReading(() =>
        {
            // The provider may not know its records yet.
            if (source.declaredVariables is not { } declared)
                return;
            var names = GetVariableTypeCollection(declared).GetVariableNames();
            if (!names.Contains(name))
                scope.Error(value, $"{sourceName} has no {variableType.Name} '{name}'{NearestName.Suggest(name, names)}");
        });
        return true;
    }

    public virtual void Write(SheetWriter writer)
    {
        EngineObject? source = _contextProvider != null ? _contextProvider : _variableCollection;
        if (source == null || writer.GetLink(source, source.GetType()) is not { } link)
            writer.Append("none");
        else
            writer.AppendName(link + "." + _name);
    }

    void IAuthoredValue.Release() => Destroy();

    /// <summary>Unsubscribes when the component is destroyed. From then on it reads as the default value.</summary>
    public virtual void Destroy()
    {
        _initialized = true; // so that a later read does not subscribe again
        if (_contextProvider != null)
            _contextProvider.RemoveValueChangedListener(RefreshVariable);
    }

    private protected abstract Type variableType { get; }

    private protected void InitializeOnce()
    {
        if (_initialized)
            return;
        _initialized = true;
        Initialize();
    }

    protected virtual void Initialize()
    {
        if (_contextProvider != null)
            _contextProvider.AddValueChangedListener(RefreshVariable, execute: true);
        else
            RefreshVariable();
    }

    protected abstract VariableTypeCollection GetVariableTypeCollection(VariableCollection collection);

    /// <summary>Looks the variable up again, and notifies if it is another one than before.</summary>
    protected abstract void RefreshVariable();
}

/// <summary>A reference to a variable of one type.</summary>
public abstract class VariableReference<T> : VariableReference
    where T : Variable
{
    private T? _cachedVariable;

    protected T? variable
    {
        get
        {
            InitializeOnce();
            return _cachedVariable;
        }
    }

    /// <summary>The variable as the sheets declare it, which is known before its record exists.</summary>
    internal T? declaredVariable
    {
        get
        {
            var source = _contextProvider != null ? _contextProvider : (IVariableSource?)_variableCollection;
            return source?.declaredVariables is { } declared ? GetVariableTypeCollection(declared)[_name] : null;
        }
    }

    public override void Destroy()
    {
        base.Destroy();
        _cachedVariable?.RemoveValueChangeListener(OnVariableUpdated);
        _cachedVariable = null;
    }

    private protected override Type variableType => typeof(T);

    protected override VariableTypeCollection<T> GetVariableTypeCollection(VariableCollection collection) => collection.GetVariables<T>();

    protected virtual void OnVariableUpdated() => NotifyListeners();

    protected override void RefreshVariable()
    {
        if (_contextProvider == null && _cachedVariable is not null)
            return;
        VariableCollection? collection = _contextProvider != null ? _contextProvider.value : _variableCollection;
        var found = collection == null ? null : GetVariableTypeCollection(collection)[_name];
        if (found == _cachedVariable)
            return;
        _cachedVariable?.RemoveValueChangeListener(OnVariableUpdated);
        _cachedVariable = found;
        if (found is not null)
            found.AddValueChangeListener(OnVariableUpdated, execute: true);
        else
            OnVariableUpdated();
    }
}

public abstract class SingleVariableReference<T, U> : VariableReference<U>
    where U : SingleVariable<T>
{
    public T? value => variable is { } found ? found.value : default;
}

public abstract class SettableVariableReference<T, U> : SingleVariableReference<T, U>
    where U : SettableSingleVariable<T>
{
    public void SetValue(T? value) => variable?.SetValue(value);
}
