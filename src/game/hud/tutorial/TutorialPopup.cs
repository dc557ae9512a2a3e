namespace Game;

/// <summary>Advises newcomers in each match until they drop in. The training has advice of its own.</summary>
public sealed class TutorialPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;

    private readonly LocalPlayerFollower _follower = new();

    protected override void OnCreate()
    {
        _follower.onTankAdded = _ => Close();
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    protected override void OnStart()
    {
        bool isTraining = Tutorial.Tutorial.instanceTutorialScene is not null;
        if (!isTraining && !Hub.playerProgress.isTutorialOver)
            tweenVisible.Show();
    }

    public void Close()
    {
        if (!tweenVisible.visible)
            return;
        Engine.Analytics.Send("Tutorial_Popup_Viewed");
        tweenVisible.Hide();
    }
}
