namespace Game.UI;

/// <summary>Highlights the tab button of the current page, which is the one that is not interactable.</summary>
public class TabLook : Component, ILocalizedObject
{
    public LocalizedString caption = new();
    public Sprite? icon;

    /// <summary>Shown while this is the current page.</summary>
    public TweenVisibleBase current = null!;

    /// <summary>Shown while this is not the current page.</summary>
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
