namespace Game;

/// <summary>An object in the arena that is hidden until its animation is played. Its last frame remains visible.</summary>
public sealed class AnimationEffect : Component
{
    public Animation animation = null!;

    protected override void OnCreate() => sceneObject.SetActive(false);

    public void Play()
    {
        sceneObject.SetActive(true);
        StopRoutines();
        animation.Stop();
        animation.Play();
    }
}
