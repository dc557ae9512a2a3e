namespace Game;

/// <summary>A message over the menu. A second one takes the place of the first.</summary>
public sealed class ErrorPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;
    public Text errorMessageText = null!;
    public Text errorDescriptionText = null!;

    public bool shown { get; private set; }

    protected override void OnCreate() => MenuVariableUpdater.onFindMatchError += Show;

    protected override void OnRemove() => MenuVariableUpdater.onFindMatchError -= Show;

    public void Show(string errorMessage, string errorDescription)
    {
        errorMessageText.text = Translate(errorMessage);
        errorDescriptionText.text = Translate(errorDescription);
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

    /// <summary>Messages come from the network and from servers in English; what the terms don't know stays as it is.</summary>
    private static string Translate(string message) => Localization.instance?[message.Replace(' ', '_')] ?? message;
}
