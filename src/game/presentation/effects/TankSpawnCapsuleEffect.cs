using System.Numerics;

namespace Game;

/// <summary>
/// The capsule in which a tank arrives. Whoever spawns the tank lets it fall and opens it; then it goes on by itself until
/// its pieces have vanished. They have the colour of the tank's side, which is another one for each viewer.
/// </summary>
public sealed class TankSpawnCapsuleEffect : Effect, ITankPlayerControllerCameraListener
{
    public Animation openAnimation = null!;
    public SceneObject[] frags = [];

    /// <summary>Where the tank stands in it, and how large, while it opens.</summary>
    public Transform tankPlaceholder = null!;

    /// <summary>Made where it lands.</summary>
    public ParticleSystemEffect? dropEffect;
    public Texture teammateTexture = null!;
    public Texture enemyTexture = null!;
    public Texture aiTexture = null!;

    /// <summary>Marks where it will land.</summary>
    public SceneObject[] teammateObjects = [];
    public SceneObject[] enemyObjects = [];

    /// <summary>Seconds from opening until it bursts, and from then on until the pieces have vanished.</summary>
    public float explosionDelay = 0.5f;
    public float explosionTime = 0.5f;
    public float minForce;
    public float maxForce;
    public float minTorque;
    public float maxTorque;

    /// <summary>Comes on top of the force, away from the floor.</summary>
    public float minUpwardsForce;
    public float maxUpwardsForce;

    public AudioSource? dropSound;
    public AudioSource? impactSound;
    public AudioSource? twistSound;
    public AudioSource? popSound;

    /// <summary>Seconds after it landed.</summary>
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
        Play(dropSound);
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

    /// <summary>It has landed.</summary>
    public void Open()
    {
        dropSound.OrNull()?.Stop();
        Play(impactSound);
        openAnimation.Play();
        var effects = EffectsManager.instance;
        effects.CreateEffect(effects.GetEffectId(dropEffect), transform.position);
        StartRoutine(Twist());
        StartRoutine(DelayedDeactivate());
    }

    private static void Play(AudioSource? sound)
    {
        if (sound != null)
            sound.Play();
    }

    private Steps Twist()
    {
        yield return Wait.Seconds(twistSoundDelay);
        Play(twistSound);
    }

    private Steps DelayedDeactivate()
    {
        yield return Wait.Seconds(explosionDelay);
        Play(popSound);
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

    /// <summary>Two players without a team show as teammates, also a player's own capsule.</summary>
    private Texture GetTexture(TankPlayer viewer) =>
        player.isNullReference ? aiTexture
        : player.team == viewer.team ? teammateTexture
        : enemyTexture;

    /// <summary>A piece that flies off, tumbles and shrinks.</summary>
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

        /// <param name="t">The share of the way to nothing.</param>
        public void Update(float t)
        {
            _piece.Fly(Time.deltaTime);
            _piece.SetSize(1 - t);
        }
    }
}
