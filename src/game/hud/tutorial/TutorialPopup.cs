using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Greets new players in their first match on a server.</summary>
public sealed class TutorialPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;

    /// <summary>Only players with a ticket are on a server; others host, train or visit a friend.</summary>
    protected override void OnCreate() => sceneObject.SetActive(NetworkTransportManager.configuration.hasTicket);

    protected override void OnStart()
    {
        if (!Hub.playerProgress.isTutorialOver)
            tweenVisible.Show();
    }

    /// <summary>Called by the button.</summary>
    public void Close()
    {
        Engine.Analytics.Send("Tutorial_Popup_Viewed");
        tweenVisible.Hide();
    }
}
