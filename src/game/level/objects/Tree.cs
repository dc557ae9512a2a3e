/*
 * Plays a shake animation and passes its progress to the shader every frame while it runs. At rest
 * the component is disabled, so it costs no updates; a collision enables it, and OnUpdate disables
 * it again once the animation has ended.
 */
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
        enabled = false;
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
            // Stopped first, so that a second collision during a shake starts it over.
            shakeAnimation.Stop();
            shakeAnimation.Play();
            shaderTransform.OrNull()?.UpdateMatrix();
            enabled = true;
        }
        shakeParticle.OrNull()?.Play();
        shakeAudioEffect.OrNull()?.Play();
    }

    /// <summary>Runs only while it shakes.</summary>
    protected override void OnUpdate()
    {
        // Within this class only OnColliderEnter enables the component, after its null check, so
        // the animation exists here.
        if (shakeAnimation!.isPlaying)
        {
            shaderTransform.OrNull()?.UpdateMatrix();
            return;
        }
        shaderTransform.OrNull()?.ClearMatrix();
        shakeAnimation.enabled = false;
        enabled = false;
    }
}
