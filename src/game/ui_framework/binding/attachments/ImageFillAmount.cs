namespace UIDesigner;

/// <summary>Fills the image on the same object by where a value lies between a minimum and a maximum.</summary>
public sealed class ImageFillAmountFloatAttachment : Component
{
    [Authored]
    private FloatProviderReference _value = new();

    [Authored]
    private FloatProviderReference _minValue = new();

    [Authored]
    private FloatProviderReference _maxValue = new();

    private Image? _image;

    protected override void OnCreate()
    {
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

    private void OnValueChanged()
    {
        float minimum = _minValue.value;
        if (_image is not null)
            _image.fill = GetFill(_value.value - minimum, _maxValue.value - minimum);
    }

    /// <summary>0 when minimum and maximum are equal.</summary>
    internal static float GetFill(float part, float whole) => whole == 0 ? 0 : part / whole;
}

/// <summary>Fills the image on the same object by where an int lies between a minimum and a maximum.</summary>
public sealed class ImageFillAmountIntAttachment : Component
{
    [Authored]
    private IntProviderReference _value = new();

    [Authored]
    private IntProviderReference _minValue = new();

    [Authored]
    private IntProviderReference _maxValue = new();

    private Image? _image;

    protected override void OnCreate()
    {
        _image = GetComponent<Image>();
        _value.AddValueChangedListener(OnValueChanged, false);
        _minValue.AddValueChangedListener(OnValueChanged, false);
        _maxValue.AddValueChangedListener(OnValueChanged, true); // one initial call is enough
    }

    protected override void OnRemove()
    {
        _value.RemoveValueChangedListener(OnValueChanged);
        _minValue.RemoveValueChangedListener(OnValueChanged);
        _maxValue.RemoveValueChangedListener(OnValueChanged);
    }

    private void OnValueChanged()
    {
        int minimum = _minValue.value;
        if (_image is not null)
            _image.fill = ImageFillAmountFloatAttachment.GetFill(_value.value - minimum, _maxValue.value - minimum);
    }
}
