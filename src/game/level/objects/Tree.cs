namespace Game;

/// <summary>Shakes when something passes through it. It blocks nothing.</summary>
public sealed class Tree : Component
{
    /// <summary>Animates the shader transform.</summary>
    public Animation? shakeAnimation;
    public ParticleSystem? shakeParticle;
    public AudioSource? shakeAudioEffect;
    public ShaderTransform? shaderTransform;

    protected override void OnCreate()
    {
        if (shakeAnimation != null)
            shakeAnimation.enabled = false;
        if (Platform.graphics == null && GetComponent<Collider>() is { } collider)
            collider.enabled = false; // nobody sees it shake
    }

    protected override void OnColliderEnter(Collider other)
    {
        if (shakeAnimation != null)
        {
            shakeAnimation.enabled = true;
            StopRoutines();
            shakeAnimation.Stop();
            shakeAnimation.Play();
            StartRoutine(Shake(shakeAnimation));
        }
        if (shakeParticle != null)
        {
            shakeParticle.Stop();
            shakeParticle.Play();
        }
        if (shakeAudioEffect != null)
        {
            shakeAudioEffect.Stop();
            shakeAudioEffect.Play();
        }
    }

    private Steps Shake(Animation animation)
    {
        while (animation.isPlaying)
        {
            shaderTransform.OrNull()?.UpdateMatrix();
            yield return Wait.Frame;
        }
        shaderTransform.OrNull()?.ClearMatrix();
        animation.enabled = false;
    }
}
