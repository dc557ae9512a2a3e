/*
 * Shows an on/off state through colours and the place of a knob. Setting isOn changes the colours
 * at once, while OnUpdate moves _share towards its end over several frames and PlaceKnob turns it
 * into a position. OnEnable skips the slide, so a switch that appears is already in place.
 */
namespace Game.UI;

/// <summary>Draws a toggle switch: a knob that slides along a groove.</summary>
public class SwitchLook : Component
{
    public RectTransform knob = null!;
    public Image groove = null!;
    public float travel = 14;
    public float slideTime = 0.12f;
    public Color onColor;
    public Color offColor;
    public Color onKnobColor;
    public Color offKnobColor;

    /// <summary>Texts and icons that also take a colour for each state.</summary>
    public Graphic[] captions = [];
    public Color onCaptionColor;
    public Color offCaptionColor;

    [AuthoredProperty]
    public bool isOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value)
                return;
            _isOn = value;
            Paint();
        }
    }

    [Authored]
    private bool _isOn;
    /// <summary>
    /// Runs from 0 (off) to 1 (on), linearly in time; the easing is applied only when the knob is
    /// placed.
    /// </summary>
    private float _share;

    protected override void OnCreate() => Paint();

    protected override void OnEnable()
    {
        _share = _isOn ? 1 : 0;
        PlaceKnob();
    }

    protected override void OnUpdate()
    {
        float wanted = _isOn ? 1 : 0;
        if (_share == wanted)
            return;
        float step = Time.unscaledDeltaTime / slideTime;
        // Clamping reaches exactly 0 or 1, which lets the comparison above end the slide. With a
        // slideTime of 0.12, a frame of 0.03 seconds adds a quarter.
        _share = _isOn ? MathF.Min(1, _share + step) : MathF.Max(0, _share - step);
        PlaceKnob();
    }

    private void Paint()
    {
        if (groove == null)
            return; // a sheet may set isOn before the other fields
        groove.color = _isOn ? onColor : offColor;
        knob.sceneObject.GetComponent<Image>()!.color = _isOn ? onKnobColor : offKnobColor;
        foreach (var caption in captions)
            caption.color = _isOn ? onCaptionColor : offCaptionColor;
    }

    /// <summary>
    /// Maps 0 to -travel and 1 to +travel, so a travel of 14 moves the knob by 28 in all.
    /// </summary>
    private void PlaceKnob() =>
        knob.anchoredPosition = knob.anchoredPosition with { X = travel * (2 * TweenEasing.Cubic.EaseOut(_share, 1) - 1) };
}
