namespace Game;

/// <summary>Stands in the arena unseen until its animation is played. How that ends stays to be seen.</summary>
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
