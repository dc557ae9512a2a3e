namespace Game;

/// <summary>An error popup over the menu. A second error replaces the first.</summary>
public sealed class ErrorPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;
    public Text errorMessageText = null!;
    public Text errorDescriptionText = null!;

    public bool shown { get; private set; }

    protected override void OnCreate() => MenuVariableUpdater.onFindMatchError += Show;

    protected override void OnRemove() => MenuVariableUpdater.onFindMatchError -= Show;

    /// <summary>Its button has another key.</summary>
    protected override void OnUpdate()
    {
        if (shown && Input.GetKeyDown(Key.Escape))
            Hide();
    }

    public void Show(string errorMessage, string errorDescription)
    {
        errorMessageText.text = MessageTerms.Translate(errorMessage);
        errorDescriptionText.text = Explain(errorDescription);
        if (shown)
            return;
        shown = true;
        tweenVisible.Show();
    }

    public void Hide()
    {
        if (!shown)
            return;
        shown = false;
        tweenVisible.Hide();
    }

    /// <summary>Short messages of the network have a sentence below them that says what to do.</summary>
    private static string Explain(string message)
    {
        var text = MessageTerms.Translate(message);
        return Localization.instance?[message.Replace(' ', '_') + "_Help"] is { } help ? text + '\n' + help : text;
    }
}
