using UIDesigner;

namespace Game.UI;

/// <summary>Tells the player in a closing or closed sector whether its floor burns, or when it will. The navigator shows and hides it.</summary>
public sealed class RedzoneWarning : Component, ILocalizedObject
{
    public SceneObject closing = null!;
    public SceneObject closed = null!;
    public Text closingWords = null!;

    /// <summary>For a sector that others close before.</summary>
    public LocalizedString closesSoon = new();

    /// <summary>A format for the seconds that are left.</summary>
    public LocalizedString closesIn = new();

    private const int unknown = 0;

    private int? _shownSeconds;

    protected override void OnUpdate()
    {
        var closingSector = Redzone.localPlayerSector.OrNull() is { state: RedzoneSectorState.Closing } sector ? sector : null;
        closing.SetActive(closingSector != null);
        closed.SetActive(closingSector == null);
        if (closingSector != null)
            ShowSeconds(closingSector.secondsLeft is { } left ? Math.Max((int)MathF.Ceiling(left), 1) : unknown);
    }

    private void ShowSeconds(int seconds)
    {
        if (_shownSeconds == seconds)
            return;
        _shownSeconds = seconds;
        closingWords.text = seconds == unknown ? closesSoon.text : TextFormat.Apply(closesIn, seconds);
    }
}
