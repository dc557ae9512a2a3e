using UIDesigner;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Tells once a day that the VIP chest can be opened. Newcomers are left alone, as the tutorial already leads them.</summary>
public sealed class VIPChestPrompt : Component
{
    public TweenVisibleBase window = null!;

    /// <summary>The question waits while one of them is shown.</summary>
    public SceneObject[] otherWindows = [];

    private const string lastDayKey = "VIPChestPromptDay";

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
        while (Array.Exists(otherWindows, static other => other.activeInHierarchy));
        int today = DateOnly.FromDateTime(UtcClock.now).DayNumber;
        if (!isWanted || StoredSettings.GetInt(lastDayKey) == today)
            yield break;
        StoredSettings.Set(lastDayKey, today);
        window.Show();
    }
}
