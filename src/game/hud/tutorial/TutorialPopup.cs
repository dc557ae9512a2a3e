using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Advises new players in their first match on a server, until they drop in.</summary>
public sealed class TutorialPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;

    private const string viewedKey = "FirstMatchViewed";

    private readonly LocalPlayerFollower _follower = new();

    /// <summary>Only players with a ticket are on a server; others host, train or visit a friend.</summary>
    protected override void OnCreate()
    {
        sceneObject.SetActive(NetworkTransportManager.configuration.hasTicket);
        _follower.onTankAdded = _ => Close();
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    protected override void OnStart()
    {
        if (!Hub.playerProgress.isTutorialOver && !StoredSettings.Has(viewedKey))
            tweenVisible.Show();
    }

    public void Close()
    {
        if (!tweenVisible.visible)
            return;
        StoredSettings.Set(viewedKey, 1);
        Engine.Analytics.Send("Tutorial_Popup_Viewed");
        tweenVisible.Hide();
    }
}
