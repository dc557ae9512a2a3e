/*
 * Adapts variable references to the typed provider classes. Each provider holds one reference and
 * passes calls straight to it, so it keeps no value of its own. The reference looks its variable
 * up on first use and observes it from then on; until one is found, reads give the default value.
 * The bool, int and float providers can also be set, while the record providers are read-only.
 */
namespace UIDesigner;

// Providers that wrap a variable, or one element of a list variable.

public sealed class BoolVariableProvider : BoolProvider
{
    [Authored]
    private BoolVariableReference _variable = new();

    public override bool value => _variable.value;

    /// <summary>
    /// Does nothing while the reference has no variable; the value is not kept for later.
    /// </summary>
    public override void SetValue(bool value) => _variable.SetValue(value);

    internal override VariableReference followed => _variable;
}

public sealed class BoolListVariableProvider : BoolProvider
{
    [Authored]
    private BoolListSingleVariableReference _variable = new();

    /// <summary>
    /// Follows the index of the reference, so the same provider gives another element once the
    /// index changes.
    /// </summary>
    public override bool value => _variable.value;

    public override void SetValue(bool value) => _variable.SetValue(value);

    internal override VariableReference followed => _variable;
}

public sealed class IntVariableProvider : IntProvider
{
    [Authored]
    private IntVariableReference _variable = new();

    public override int value => _variable.value;

    public override void SetValue(int value) => _variable.SetValue(value);

    internal override VariableReference followed => _variable;
}

public sealed class IntListVariableProvider : IntProvider
{
    [Authored]
    private IntListSingleVariableReference _variable = new();

    public override int value => _variable.value;

    public override void SetValue(int value) => _variable.SetValue(value);

    internal override VariableReference followed => _variable;
}

public sealed class FloatVariableProvider : FloatProvider
{
    [Authored]
    private FloatVariableReference _variable = new();

    public override float value => _variable.value;

    public override void SetValue(float value) => _variable.SetValue(value);

    internal override VariableReference followed => _variable;
}

public sealed class CustomObjectVariableCollectionProvider : VariableCollectionProvider
{
    public CustomObjectVariableReference variableReference = new();

    /// <summary>
    /// The first read may create the record, because CustomObjectVariable copies its template on
    /// access.
    /// </summary>
    public override VariableCollection? value => variableReference.value;
    internal override VariableReference followed => variableReference;
    /// <summary>
    /// Comes from the declaration, so asking for it creates no record and works before the provider
    /// has one.
    /// </summary>
    private protected override CustomObject? template => variableReference.declaredVariable?.template;
}

/// <summary>Provides one record of a list, such as that of a list row.</summary>
public sealed class CustomObjectListVariableCollectionProvider : VariableCollectionProvider
{
    public CustomObjectListSingleVariableReference variableReference = new();

    public override VariableCollection? value => variableReference.value;
    internal override VariableReference followed => variableReference;
    /// <summary>
    /// The records of a list share one template, so it is known even while the list is empty.
    /// </summary>
    private protected override CustomObject? template => variableReference.declaredVariable?.template;
}
