/*
 * Recomputes an image's fill whenever the value, the minimum or the maximum changes. The generic
 * base does the listening and the arithmetic, while the subclasses only read their kind of number
 * as a float.
 */
namespace UIDesigner;

/// <summary>Fills the image on the same object by where a value lies between a minimum and a maximum.</summary>
public abstract class ImageFillAmountAttachment<TNumber> : Component
    where TNumber : IValueProviderReference, new()
{
    [Authored]
    private TNumber _value = new();

    [Authored]
    private TNumber _minValue = new();

    [Authored]
    private TNumber _maxValue = new();

    private Image? _image;

    protected override void OnCreate()
    {
        // Fetched before the listeners are added, because adding them already calls
        // OnValueChanged.
        _image = GetComponent<Image>();
        _value.AddValueChangedListener(OnValueChanged, true);
        _minValue.AddValueChangedListener(OnValueChanged, true);
        _maxValue.AddValueChangedListener(OnValueChanged, true);
    }

    protected override void OnRemove()
    {
        _value.RemoveValueChangedListener(OnValueChanged);
        _minValue.RemoveValueChangedListener(OnValueChanged);
        _maxValue.RemoveValueChangedListener(OnValueChanged);
    }

    protected abstract float Read(TNumber number);

    private void OnValueChanged()
    {
        // With a value of 30 between 10 and 50, part is 20 and whole is 40, giving a fill of 0.5.
        float part = Read(_value) - Read(_minValue),
            whole = Read(_maxValue) - Read(_minValue);
        if (_image is not null)
            _image.fill = whole == 0 ? 0 : part / whole;
    }
}

public sealed class ImageFillAmountFloatAttachment : ImageFillAmountAttachment<FloatProviderReference>
{
    protected override float Read(FloatProviderReference number) => number.value;
}

public sealed class ImageFillAmountIntAttachment : ImageFillAmountAttachment<IntProviderReference>
{
    /// <summary>
    /// Converting to float here keeps the later division fractional: 1 of 4 gives 0.25, not 0.
    /// </summary>
    protected override float Read(IntProviderReference number) => number.value;
}
