namespace Game;

/// <summary>Shows its object only while the tutorial has a message.</summary>
public sealed class TutorialActiveBehaviour : Component
{
    protected override void OnCreate()
    {
        Tutorial.Tutorial.onMessageChanged += OnMessageChanged;
        OnMessageChanged(Tutorial.Tutorial.currentInstanceMessage);
    }

    protected override void OnRemove() => Tutorial.Tutorial.onMessageChanged -= OnMessageChanged;

    private void OnMessageChanged(TutorialMessage? message) => sceneObject.SetActive(message is not null);
}
