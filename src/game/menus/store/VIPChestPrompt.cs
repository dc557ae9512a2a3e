using UIDesigner;

namespace Game;

/// <summary>Tells that the VIP chest can be opened. Newcomers are left alone, as the tutorial already leads them.</summary>
public sealed class VIPChestPrompt : Component
{
    public TweenVisibleBase window = null!;

    /// <summary>A button of the menu below. While a window covers it, the question waits.</summary>
    public Button menuButton = null!;

    [Authored]
    private BoolVariableReference _visible = new();

    /// <summary>The player may have opened the chest without the question.</summary>
    private bool isWanted => _visible.value && Hub.dailyChests.vipChestAvailable;

    protected override void OnStart() => _visible.AddValueChangeListener(OnVisibleChanged, execute: true);

    protected override void OnRemove() => _visible.RemoveValueChangeListener(OnVisibleChanged);

    private void OnVisibleChanged()
    {
        if (isWanted && Hub.playerProgress.isTutorialOver)
            Tutorial.Tutorial.OpenWhenSilent(this, () => StartRoutine(AskAfterOthers()));
        else if (!_visible.value)
            window.Hide();
    }

    private Steps AskAfterOthers()
    {
        do yield return Wait.Frame;
        while (!menuButton.isInReach);
        if (isWanted)
            window.Show();
    }
}
