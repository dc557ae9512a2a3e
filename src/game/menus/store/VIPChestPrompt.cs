using UIDesigner;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Tells that the VIP chest can be opened. Newcomers are left alone, as the tutorial already leads them.</summary>
public sealed class VIPChestPrompt : Component
{
    public TweenVisibleBase window = null!;

    [Authored]
    private BoolVariableReference _visible = new();

    protected override void OnStart() => _visible.AddValueChangeListener(OnVisibleChanged, execute: true);

    protected override void OnRemove() => _visible.RemoveValueChangeListener(OnVisibleChanged);

    private void OnVisibleChanged()
    {
        if (_visible.value && Hub.isTutorialOver)
            Tutorial.Tutorial.OpenWhenSilent(this, Ask);
        else if (!_visible.value)
            window.Hide();
    }

    private void Ask()
    {
        if (_visible.value)
            window.Show();
    }
}
