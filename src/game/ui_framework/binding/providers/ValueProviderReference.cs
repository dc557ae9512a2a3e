/*
 * Lets a component take its input from a provider, a variable or a constant without knowing which.
 * Read decides by the form of the text: constants are stored, a plain name is looked up as a
 * provider, and a dotted name goes to ReadVariable, where the typed subclasses add a wrapping
 * provider through Follow. After that, value, the listeners and SetValue all work through
 * _provider. The non-generic interface lets code such as ComparisonBoolProvider subscribe to
 * references of different types alike.
 */
namespace UIDesigner;

/// <summary>A reference to a provider of any type.</summary>
public interface IValueProviderReference
{
    void AddValueChangedListener(Action? listener, bool execute);
    void RemoveValueChangedListener(Action? listener);
}

/// <summary>
/// A component's reference to a value. Sheets write the name of a provider, a variable as in MenuVariables.coins, or a
/// constant. An empty reference reads as the default value.
/// </summary>
public abstract class ValueProviderReference<T, U> : IValueProviderReference, IAuthoredValue
    where U : ValueProvider<T>
{
    [Authored]
    private protected U? _provider;

    [Authored]
    private T? _constant;

    [Authored]
    private bool _isConstant;

    public T? value => _provider != null ? _provider.value : _constant;

    public bool defined => _isConstant || _provider != null;

    /// <param name="execute">Also calls the listener right away, unless the reference is empty.</param>
    public void AddValueChangedListener(Action? listener, bool execute)
    {
        // A constant cannot change, so its listener is not kept, only called once if execute is
        // set.
        if (_provider != null)
            _provider.AddValueChangedListener(listener, execute);
        else if (_isConstant && execute)
            listener?.Invoke();
    }

    public void RemoveValueChangedListener(Action? listener)
    {
        if (_provider != null)
            _provider.RemoveValueChangedListener(listener);
    }

    public bool Read(SheetValue value, SheetScope scope)
    {
        // Only the bare words count as constants. A quoted "true" has the kind Text and is looked
        // up as a provider's name.
        if (value.kind is ValueKind.Number || value is { kind: ValueKind.Word, text: "true" or "false" })
            return _isConstant = scope.Read(value, out _constant);
        if (value.kind is not (ValueKind.Word or ValueKind.Text))
        {
            scope.Error(value, "a provider or a variable expected, as in MenuVariables.coins");
            return false;
        }
        // Only the part after the last slash decides, so the dots in ../Row do not turn a
        // provider's path into a variable.
        var name = value.text[(value.text.LastIndexOf('/') + 1)..];
        if (!name.Contains('.'))
            return (_provider = scope.Find<U>(value, value.text)) is not null;
        return ReadVariable(value, scope);
    }

    public void Write(SheetWriter writer)
    {
        // For a helper the wrapped variable is written, not the provider, so that the text can be
        // read back by ReadVariable.
        if (_isConstant)
            writer.AppendValue(_constant, typeof(T));
        else if (_provider == null)
            writer.Append("none");
        else if (_provider.isHelper)
            _provider.WriteFollowed(writer);
        else
            writer.AppendName(writer.GetLink(_provider, typeof(U)) ?? "none");
    }

    /// <summary>Adds a provider that wraps the variable to the component's object.</summary>
    private protected abstract bool ReadVariable(SheetValue value, SheetScope scope);

    /// <summary>
    /// TProvider must override followed with a reference that is not null, since the variable's
    /// name is read into it.
    /// </summary>
    private protected bool Follow<TProvider>(SheetValue value, SheetScope scope)
        where TProvider : U
    {
        var provider = scope.Add<TProvider>();
        _provider = provider;
        return provider.followed!.Read(value, scope);
    }

    /// <summary>
    /// Needs text that is not empty, which holds because ReadVariable is called only for names with
    /// a dot.
    /// </summary>
    private protected static bool IsOfList(SheetValue value) => value.text[^1] == ']';
}

public abstract class SettableValueProviderReference<T, U> : ValueProviderReference<T, U>
    where U : SettableValueProvider<T>
{
    public void SetValue(T? value)
    {
        // Writing to a constant or an empty reference does nothing.
        if (_provider != null)
            _provider.SetValue(value);
    }
}

public sealed class BoolProviderReference : SettableValueProviderReference<bool, BoolProvider>
{
    private protected override bool ReadVariable(SheetValue value, SheetScope scope) =>
        IsOfList(value) ? Follow<BoolListVariableProvider>(value, scope) : Follow<BoolVariableProvider>(value, scope);
}

public sealed class FloatProviderReference : SettableValueProviderReference<float, FloatProvider>
{
    private protected override bool ReadVariable(SheetValue value, SheetScope scope) => Follow<FloatVariableProvider>(value, scope);
}

/// <summary>A reference to an int. Sheets may also write the length of a list, as in SocialVariables.friends.count.</summary>
public sealed class IntProviderReference : SettableValueProviderReference<int, IntProvider>
{
    internal const string countEnding = ".count";

    private protected override bool ReadVariable(SheetValue value, SheetScope scope)
    {
        if (IsOfList(value))
            return Follow<IntListVariableProvider>(value, scope);
        // SocialVariables.friends.count leaves SocialVariables.friends, which still has a dot and
        // so names a list. MenuVariables.count leaves MenuVariables, without one, and is read as
        // an int variable called count.
        var list = value.text.EndsWith(countEnding, StringComparison.Ordinal) ? value.text[..^countEnding.Length] : "";
        if (!list.Contains('.'))
            return Follow<IntVariableProvider>(value, scope);
        // The copy keeps the kind and place of the sheet's value but drops the ending. Until the
        // callback runs the reference is empty, although Read has already returned true.
        scope.AfterReading(() => FollowCount(new(value.kind, value.place) { text = list }, scope));
        return true;
    }

    /// <summary>Runs after all sheets are read, when the type of the list is known.</summary>
    private void FollowCount(SheetValue value, SheetScope scope)
    {
        int dot = value.text.LastIndexOf('.');
        // Without declared variables the reference stays empty and reads as 0.
        if (scope.Find<IVariableSource>(value, value.text[..dot])?.declaredVariables is not { } declared)
            return;
        var name = value.text[(dot + 1)..];
        // The first type that declares the name wins. A name found in none of the five is read as
        // a list of custom objects.
        if (declared.boolListVariables[name] is not null)
            Follow<BoolListCountProvider>(value, scope);
        else if (declared.intListVariables[name] is not null)
            Follow<IntListCountProvider>(value, scope);
        else if (declared.floatListVariables[name] is not null)
            Follow<FloatListCountProvider>(value, scope);
        else if (declared.stringListVariables[name] is not null)
            Follow<StringListCountProvider>(value, scope);
        else if (declared.spriteListVariables[name] is not null)
            Follow<SpriteListCountProvider>(value, scope);
        else
            Follow<CustomObjectListCountProvider>(value, scope);
    }
}
