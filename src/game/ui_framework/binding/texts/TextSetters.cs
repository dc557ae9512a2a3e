/*
 * The string setters take their value from a variable and are called back by their base class. The
 * others derive from ProviderTextSetter: OnCreate finds the label and then subscribes to the
 * providers, each change calls Show, and OnRemove unsubscribes. Both kinds pass the value through
 * TextFormat.Apply, which falls back to the bare value without a usable format.
 */
using Game;

namespace UIDesigner;

// Labels that show a value, with an optional format around it.

public sealed class TextStringSetter : ValueSetterAttachment<Text, StringVariableReference>, ILocalizedObject
{
    [Authored]
    private LocalizedString _formatString = new();

    /// <summary>
    /// A null string shows as empty, with the rest of the format still around it.
    /// </summary>
    protected override void OnValueChanged() => attachedComponent.text = TextFormat.Apply(_formatString, variable.value);
}

public sealed class TextStringListSetter : ValueSetterAttachment<Text, StringListSingleVariableReference>, ILocalizedObject
{
    [Authored]
    private LocalizedString _formatString = new();

    protected override void OnValueChanged() => attachedComponent.text = TextFormat.Apply(_formatString, variable.value);
}

/// <summary>Base of labels that show the value of providers.</summary>
public abstract class ProviderTextSetter : Component, ILocalizedObject
{
    [Authored]
    private LocalizedString _formatString = new();

    private Text? _attachedComponent;

    protected override void OnCreate() => _attachedComponent = GetComponent<Text>();

    protected void Show(object value)
    {
        // Without a label on the object, the value is dropped silently.
        if (_attachedComponent is not null)
            _attachedComponent.text = TextFormat.Apply(_formatString, value);
    }
}

public sealed class TextIntSetter : ProviderTextSetter
{
    [Authored]
    private IntProviderReference _intProvider = new();

    protected override void OnCreate()
    {
        // Must come before subscribing: the listener is called at once, and Show would drop that
        // first value without the label.
        base.OnCreate();
        _intProvider.AddValueChangedListener(OnValueChanged, true);
    }

    protected override void OnRemove() => _intProvider.RemoveValueChangedListener(OnValueChanged);

    /// <summary>
    /// Passes the int itself, so the format can style it: {0:N0} turns 2450 into 2 450.
    /// </summary>
    private void OnValueChanged() => Show(_intProvider.value);
}

public sealed class TextFloatSetter : ProviderTextSetter
{
    [Authored]
    private FloatProviderReference _floatProvider = new();

    /// <summary>The maximum number of decimals.</summary>
    [Authored]
    private int _decimalPlaces;

    private string _decimalFormat = "";

    protected override void OnCreate()
    {
        base.OnCreate();
        // Two places give {0:0.##}, which shows 2.5 as 2.5 and 3 as 3, without trailing zeros. It
        // must be set before the listener is added, which formats at once. A negative count makes
        // the string constructor throw.
        _decimalFormat = _decimalPlaces == 0 ? "{0:0}" : "{0:0." + new string('#', _decimalPlaces) + "}";
        _floatProvider.AddValueChangedListener(OnValueChanged, true);
    }

    protected override void OnRemove() => _floatProvider.RemoveValueChangedListener(OnValueChanged);

    /// <summary>
    /// The number is already text when it reaches the localized format, so number styles there have
    /// no effect.
    /// </summary>
    private void OnValueChanged() => Show(string.Format(TextFormat.culture, _decimalFormat, _floatProvider.value));
}

/// <summary>Shows two ints as a fraction, such as 3/10.</summary>
public sealed class TextIntFractionSetter : ProviderTextSetter
{
    [Authored]
    private IntProviderReference _numerator = new();

    [Authored]
    private IntProviderReference _denominator = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        // Either part rewrites the whole fraction, so the label is written twice on creation.
        _numerator.AddValueChangedListener(OnValueChanged, true);
        _denominator.AddValueChangedListener(OnValueChanged, true);
    }

    protected override void OnRemove()
    {
        _numerator.RemoveValueChangedListener(OnValueChanged);
        _denominator.RemoveValueChangedListener(OnValueChanged);
    }

    /// <summary>
    /// The format receives the fraction as one value, {0}, and cannot place the two numbers
    /// separately.
    /// </summary>
    private void OnValueChanged() => Show($"{_numerator.value}/{_denominator.value}");
}
