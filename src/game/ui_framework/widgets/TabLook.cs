namespace Game.UI;

/// <summary>Lets the button of the current page stand out. That is the one which cannot be used.</summary>
public class TabLook : Component, ILocalizedObject
{
    public LocalizedString caption = new();
    public Sprite? icon;

    public TweenVisibleBase current = null!;
    public SceneObject resting = null!;
    public Image[] pictures = [];
    public Text[] words = [];

    private Button _button = null!;

    protected override void OnCreate()
    {
        _button = GetComponent<Button>()!;
        _button.onStateChanged += OnStateChanged;
        if (Localization.instance is { } localization)
            localization.onLanguageChanged += ShowCaption;
        ShowCaption();
        foreach (var picture in pictures)
            picture.sprite = icon;
    }

    protected override void OnStart()
    {
        current.visible = !_button.interactable;
        resting.SetActive(_button.interactable);
    }

    protected override void OnRemove()
    {
        _button.onStateChanged -= OnStateChanged;
        if (Localization.instance is { } localization)
            localization.onLanguageChanged -= ShowCaption;
    }

    public void LogTerms(IDictionary<string, string> terms) => caption.LogKey(terms);

    private void OnStateChanged(SelectableState state)
    {
        resting.SetActive(_button.interactable);
        if (_button.interactable)
            current.visible = false;
        else
            current.Show();
    }

    private void ShowCaption()
    {
        foreach (var label in words)
            label.text = caption.text;
    }
}
