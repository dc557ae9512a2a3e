namespace Game.UI;

/// <summary>The colours of buttons with one meaning, such as "yes" or "destroy".</summary>
public sealed class ButtonStyle : Asset
{
    public Color face = Color.white;
    public Color words = Color.white;
}

/// <summary>
/// Draws a button: its caption, icon and shortcut key, in the colours of its style. While pressed, the face moves down
/// onto the foot.
/// </summary>
public class ButtonLook : Component, ILocalizedObject
{
    public ButtonStyle style = null!;
    public LocalizedString caption = new();
    public Sprite? icon;

    /// <summary>Replaces the style while the button is not interactable.</summary>
    public ButtonStyle offStyle = null!;

    /// <summary>A spinner that replaces the icon while the button is waiting.</summary>
    public Sprite? waitingIcon;
    public float turnsPerSecond = 0.5f;

    /// <summary>The foot has the colour of the face, blended with this one by its alpha.</summary>
    public Color footShade;

    /// <summary>How far the face moves when pressed.</summary>
    public float travel = 5;
    public float pressTime = 0.06f;
    public float releaseTime = 0.14f;
    public Image foot = null!;
    public Image face = null!;
    public Image picture = null!;
    public Text words = null!;
    public Text keyWords = null!;

    /// <summary>
    /// Contains caption and icon. It is scaled down when they are too wide for the face, as in languages with longer
    /// words.
    /// </summary>
    public RectTransform line = null!;
    public float sideMargin = 12;

    /// <summary>While true, the button is not interactable and shows a spinner.</summary>
    public bool isWaiting
    {
        get => _isWaiting;
        set
        {
            if (_isWaiting == value)
                return;
            _isWaiting = value;
            _button.interactable = !value;
            picture.transform.localRotation = System.Numerics.Quaternion.Identity;
            Show();
        }
    }

    private Button _button = null!;
    private bool _isWaiting;
    private float _height;
    private float _restingHeight;
    private float _from;
    private float _sinceChange = float.PositiveInfinity;

    protected override void OnCreate()
    {
        _button = GetComponent<Button>()!;
        _button.onStateChanged += OnStateChanged;
        if (Localization.instance is { } localization)
            localization.onLanguageChanged += Show;
        _restingHeight = face.rectTransform.anchoredPosition.Y;
        Show();
    }

    protected override void OnRemove()
    {
        _button.onStateChanged -= OnStateChanged;
        if (Localization.instance is { } localization)
            localization.onLanguageChanged -= Show;
    }

    protected override void OnUpdate()
    {
        if (_isWaiting)
            picture.transform.localEuler = new(0, 0, picture.transform.localEuler.Z - 360 * turnsPerSecond * Time.unscaledDeltaTime);
        if (_sinceChange < releaseTime)
            Move();
    }

    /// <summary>For a button whose caption the game decides.</summary>
    public void SetCaption(string termKey)
    {
        caption = new() { key = termKey };
        Show();
    }

    private void OnStateChanged(SelectableState state)
    {
        _from = _height;
        _sinceChange = 0;
        Show();
    }

    private void Show()
    {
        var colors = _button.interactable ? style : offStyle;
        face.color = colors.face;
        foot.color = Color.Lerp(colors.face, footShade.WithAlpha(1), footShade.a);
        words.color = colors.words;
        picture.color = _isWaiting ? Color.white : colors.words;
        words.text = caption.text;
        words.sceneObject.SetActive(words.text != "");
        picture.sprite = _isWaiting ? waitingIcon : icon;
        picture.sceneObject.SetActive(picture.sprite != null);
        FitLine();
        keyWords.text = KeyNames.GetName(_button.key);
        keyWords.transform.parent!.sceneObject.SetActive(keyWords.text != "");
    }

    private void FitLine()
    {
        float wanted = line.rect.width,
            room = face.rectTransform.rect.width - 2 * sideMargin;
        float scale = wanted > room && room > 0 ? room / wanted : 1;
        line.localScale = new(scale, scale, 1);
    }

    private void Move()
    {
        _sinceChange += Time.unscaledDeltaTime;
        bool isPressed = _button.state == SelectableState.Pressed;
        float share = Math.Min(1, _sinceChange / (isPressed ? pressTime : releaseTime));
        _height = _from + ((isPressed ? -travel : 0) - _from) * (isPressed ? share : TweenEasing.Back.EaseOut(share, 1));
        face.rectTransform.anchoredPosition = face.rectTransform.anchoredPosition with { Y = _restingHeight + _height };
    }
}
