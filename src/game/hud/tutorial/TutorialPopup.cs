using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Greets new players in their first match on a server.</summary>
public sealed class TutorialPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;

    private const string viewedKey = "FirstMatchViewed";

    /// <summary>Only players with a ticket are on a server; others host, train or visit a friend.</summary>
    protected override void OnCreate() => sceneObject.SetActive(NetworkTransportManager.configuration.hasTicket);

    protected override void OnStart()
    {
        if (!Hub.playerProgress.isTutorialOver && !StoredSettings.Has(viewedKey))
            tweenVisible.Show();
    }

    /// <summary>Called by the button.</summary>
    public void Close()
    {
        StoredSettings.Set(viewedKey, 1);
        Engine.Analytics.Send("Tutorial_Popup_Viewed");
        tweenVisible.Hide();
    }
}
