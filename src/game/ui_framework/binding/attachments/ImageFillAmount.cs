namespace UIDesigner;

/// <summary>Fills the image beside it by where a number stands between two others.</summary>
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

    /// <summary>Empty when there is nothing to fill.</summary>
    internal static float GetFill(float part, float whole) => whole == 0 ? 0 : part / whole;
}

/// <summary>The same for whole numbers.</summary>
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
        _maxValue.AddValueChangedListener(OnValueChanged, true); // once is enough for the first fill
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
