using System.Numerics;
using SphereCollider = Utilities.Input.SphereCollider;

namespace Game;

/// <summary>A capsule on the opening screen: it drops, may move aside, and bursts when it is clicked.</summary>
public sealed class EngramOpenModel : Component
{
    public SceneObject unopenedModel = null!;

    /// <summary>Shown while a click would open it.</summary>
    public SceneObject ring = null!;

    /// <summary>The pieces of its shell.</summary>
    public RigidbodyExplosion openExplosion = null!;
    public ParticleSystem[] openParticles = [];
    public AudioSource? dropAudioSource;
    public AudioSource? openAudioSource;
    public float dropAudioSourceDelay;
    public SerializedTweenEasing dropEasing;
    public SerializedTweenEasing repositionEasing;

    /// <summary>What is painted in these materials, in turn from capsule to capsule.</summary>
    public MeshRenderer[] cups = [];
    public Material[] cupMaterials = [];

    /// <summary>Degrees a second, about an axis of its own.</summary>
    public float rotationSpeed;

    /// <summary>Enabled while the capsule lies still and is closed.</summary>
    public SphereCollider collider { get; private set; } = null!;
    public bool opened { get; private set; }

    private static int _made;

    private Vector3 _rotation;
    private Tweening.TweenReference _move;
    private Tweening.TweenReference _resize;

    protected override void OnCreate()
    {
        collider = GetComponent<SphereCollider>()!;
        if (cupMaterials.Length > 0)
            PaintCups(cupMaterials[_made++ % cupMaterials.Length]);
        _rotation = Maths.Normalize(Random.UnitSphere()) * rotationSpeed;
        sceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (rotationSpeed != 0)
            transform.localRotation = Euler.ToRotation(_rotation * Time.deltaTime) * transform.localRotation;
    }

    /// <summary>Lets it fall to a place.</summary>
    /// <param name="size">Its diameter</param>
    public void Drop(Vector3 position, float height, float duration, float delay, float size)
    {
        sceneObject.SetActive(true);
        transform.localPosition = position + new Vector3(0, height, 0);
        transform.localScale = GetScale(size);
        dropAudioSource.OrNull()?.Play(dropAudioSourceDelay + delay);
        MoveTo(position, duration, delay, dropEasing);
    }

    public void Reposition(Vector3 position, float duration, float delay, float size)
    {
        _resize.Stop(complete: false);
        _resize = Tweening.ScaleTo(transform, duration, GetScale(size), delay, repositionEasing.function).GetReference();
        MoveTo(position, duration, delay, repositionEasing);
    }

    public void Open()
    {
        unopenedModel.SetActive(false);
        ring.SetActive(false);
        opened = true;
        openExplosion.Explode();
        foreach (var particles in openParticles)
            particles.Play();
        openAudioSource.OrNull()?.Play();
        collider.enabled = false;
    }

    private void PaintCups(Material material)
    {
        foreach (var cup in cups)
            cup.materials = [material];
    }

    private void MoveTo(Vector3 position, float duration, float delay, SerializedTweenEasing easing)
    {
        collider.enabled = false;
        ring.SetActive(false);
        _move.Stop(complete: false);
        _move = Tweening
            .LocalPositionTo(transform, duration, position, delay, easing.function)
            .SetCompletionHandler(OnLanded)
            .GetReference();
    }

    private void OnLanded() => collider.enabled = !opened;

    private Vector3 GetScale(float size) => new(collider.radius > 0 ? size / (2 * collider.radius) : 0);
}
