using System.Numerics;

namespace Game;

/// <summary>
/// The capsule in which a tank spawns. <see cref="TankComponents.TankSpawnSequence"/> moves and opens it; then it bursts and its
/// pieces disappear. Its colour depends on the team of the player who looks at it.
/// </summary>
public sealed class TankSpawnCapsuleEffect : Effect, ITankPlayerControllerCameraListener
{
    public Animation openAnimation = null!;
    public SceneObject[] frags = [];

    /// <summary>Position and scale of the tank while the capsule opens.</summary>
    public Transform tankPlaceholder = null!;

    /// <summary>Created on landing.</summary>
    public ParticleSystemEffect? dropEffect;
    public Texture teammateTexture = null!;
    public Texture enemyTexture = null!;
    public Texture aiTexture = null!;

    /// <summary>Show teammates where the capsule will land.</summary>
    public SceneObject[] teammateObjects = [];

    /// <summary>Show enemies where the capsule will land.</summary>
    public SceneObject[] enemyObjects = [];

    /// <summary>Seconds from opening until the capsule bursts.</summary>
    public float explosionDelay = 0.5f;

    /// <summary>Seconds in which the pieces disappear.</summary>
    public float explosionTime = 0.5f;
    public float minForce;
    public float maxForce;
    public float minTorque;
    public float maxTorque;

    /// <summary>Added to the force, upwards.</summary>
    public float minUpwardsForce;
    public float maxUpwardsForce;

    public AudioSource? dropSound;
    public AudioSource? impactSound;
    public AudioSource? twistSound;
    public AudioSource? popSound;

    /// <summary>Seconds from landing.</summary>
    public float twistSoundDelay;

    private FragInfo[] _fragInfo = [];
    private LinkedListNode<ITankPlayerControllerCameraListener> _node = null!;
    private PropertyBlock _propertyBlock = null!;
    private TeamObjects _objects = null!;

    LinkedListNode<ITankPlayerControllerCameraListener> ITankPlayerControllerCameraListener.node => _node;

    protected override void OnCreate()
    {
        base.OnCreate();
        _fragInfo = Array.ConvertAll(frags, static frag => new FragInfo(frag));
        _node = new(this);
        _propertyBlock = new();
        _objects = new(teammateObjects, enemyObjects, teammateObjects);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        openAnimation.Stop();
        openAnimation.Sample();
        foreach (var frag in _fragInfo)
            frag.Reset();
        dropSound.OrNull()?.Play();
        foreach (var sound in (ReadOnlySpan<AudioSource?>)[impactSound, twistSound, popSound])
            sound.OrNull()?.Stop();
        TankPlayerController.AddCameraListener(this);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        StopRoutines();
        TankPlayerController.RemoveCameraListener(this);
    }

    /// <summary>Called when the capsule has landed.</summary>
    public void Open()
    {
        dropSound.OrNull()?.Stop();
        impactSound.OrNull()?.Play();
        openAnimation.Play();
        var effects = EffectsManager.instance;
        effects.CreateEffect(effects.GetEffectId(dropEffect), transform.position);
        StartRoutine(Twist());
        StartRoutine(DelayedDeactivate());
    }

    private Steps Twist()
    {
        yield return Wait.Seconds(twistSoundDelay);
        twistSound.OrNull()?.Play();
    }

    private Steps DelayedDeactivate()
    {
        yield return Wait.Seconds(explosionDelay);
        popSound.OrNull()?.Play();
        foreach (var frag in _fragInfo)
            frag.Explode(
                Random.Range(minForce, maxForce),
                Random.Range(minTorque, maxTorque),
                Random.Range(minUpwardsForce, maxUpwardsForce)
            );
        for (float elapsed = 0; elapsed < explosionTime; elapsed += Time.deltaTime)
        {
            foreach (var frag in _fragInfo)
                frag.Update(elapsed / explosionTime);
            yield return Wait.Frame;
        }
        recycler.DeactivateObject(this);
    }

    public void OnPlayerControllerBeginRender(TankPlayerController controller)
    {
        _propertyBlock.SetTexture(ShaderProperty.mainTexture, GetTexture(controller.player));
        foreach (var frag in _fragInfo)
            frag.renderer.SetPropertyBlock(_propertyBlock);
        _objects.Show(player, controller.player);
    }

    /// <summary>Players without a team see each other, and themselves, as teammates.</summary>
    private Texture GetTexture(TankPlayer viewer) =>
        player.isNullReference ? aiTexture
        : player.team == viewer.team ? teammateTexture
        : enemyTexture;

    /// <summary>A piece of the burst capsule.</summary>
    private sealed class FragInfo(SceneObject frag)
    {
        public readonly MeshRenderer renderer = frag.GetComponent<MeshRenderer>()!;

        private readonly FlyingPiece _piece = new(frag.transform);

        public void Explode(float force, float torque, float upwardsModifier)
        {
            var way = Random.UnitSphere();
            _piece.Throw(
                Vector3.Normalize(way with { Z = -MathF.Abs(way.Z) }) * force - Vector3.UnitZ * upwardsModifier,
                Vector3.Normalize(Random.UnitSphere()) * torque
            );
        }

        public void Reset() => _piece.Reset();

        /// <param name="t">Progress of the disappearance, from 0 to 1.</param>
        public void Update(float t)
        {
            _piece.Fly(Time.deltaTime);
            _piece.SetSize(1 - t);
        }
    }
}
