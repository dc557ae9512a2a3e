using Social;

namespace Game;

/// <summary>The capsule on the menu's stage, which opens when a new player gets the first tank.</summary>
public sealed class FirstTankCapsule : Component
{
    public SceneObject capsule = null!;
    public Animation opening = null!;
    public AudioSource? openedAudioSource;

    private bool _isWaiting; // the player has no tank

    protected override void OnCreate() => capsule.SetActive(false);

    protected override void OnUpdate()
    {
        bool isWaiting = SocialUser.localUser.loggedIn && Settings.Tank.selectedSettings == null;
        if (_isWaiting && !isWaiting)
            StartRoutine(Open());
        _isWaiting = isWaiting;
    }

    private Steps Open()
    {
        capsule.SetActive(true);
        opening.Play();
        openedAudioSource.OrNull()?.Play();
        while (opening.isPlaying)
            yield return Wait.Frame;
        capsule.SetActive(false);
    }
}
