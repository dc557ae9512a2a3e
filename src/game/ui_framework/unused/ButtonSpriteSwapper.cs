namespace Game.UI;

/// <summary>Makes a button blink by swapping its sprite, to draw attention to it.</summary>
public class ButtonSpriteSwapper : Component
{
    public Sprite? swapSprite;
    public float swapInterval;

    private Button? _button;
    private Image? _buttonImage;
    private Sprite? _defaultButtonSprite;
    private double _nextSwapTime;

    protected override void OnCreate()
    {
        _button = GetComponent<Button>();
        _buttonImage = _button?.image ?? GetComponent<Image>();
        _defaultButtonSprite = _buttonImage?.sprite;
    }

    protected override void OnUpdate()
    {
        if (_buttonImage == null || Time.time <= _nextSwapTime)
            return;
        var shown = _buttonImage.sprite;
        if (shown != swapSprite && shown != _defaultButtonSprite)
            return; // other code has set another sprite
        _buttonImage.sprite = shown == swapSprite ? _defaultButtonSprite : swapSprite;
        _nextSwapTime = Time.time + swapInterval;
    }
}
