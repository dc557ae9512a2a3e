/*
 * Pays an attacker the difference between the contents before and after a hit, and drops what the
 * curves still hold at health 0. The authority pays as soon as it decides a hit, while the glow,
 * the explosion and the drops wait until the base class shows the result. Each resource starts
 * destroyed; the server's collection activates it, which begins a reset, and it reports back to
 * the collection when it breaks. The match must call OnTankGameManagerCreated before it adds
 * players, because the target count is set only in the player events.
 */
namespace Game;

/// <summary>
/// A heap that pays whoever shoots it, and spills the rest when it breaks. The server keeps a number of them in play; a broken one makes
/// room for another, so they change places.
/// </summary>
public sealed class StaticResource : DestructibleStaticObject, IRandomActiveObjectCollectionItem<StaticResource>
{
    public ResourceDrop? resourceDropTemplate;
    public HealthDrop? healthDropTemplate;

    /// <summary>The resources that are left in it, over its health from 0 to 1.</summary>
    public SelectableAnimationCurve resourcesOverHealthPercentage = new();

    /// <summary>The repairs that are left in it, over its health from 0 to 1.</summary>
    public SelectableAnimationCurve regenerationOverHealthPercentage = new();
    public Renderer? visualComponentRenderer;

    /// <summary>Played with every hit.</summary>
    public Animation? damagedAnimation;
    public MaterialSwap? materialSwap;
    public AnimationEffect? explosionAnimation;
    public ParticleSystem? explosionParticle;

    /// <summary>How many are in play at a time.</summary>
    private const int staticResources = 200;

    private static readonly int _glowPropertyId = ShaderProperty.GetId("_GlowAmount");
    private static RandomActiveBehaviourCollection<StaticResource>? _activeStaticResourcesCollection; // server only

    public static int targetStaticResourceCount => _activeStaticResourcesCollection?.targetActiveObjectCount ?? 0;

    public LinkedListNode<StaticResource> activeNode { get; set; } = null!;

    protected override Collider obstacle => _collider;

    protected override bool destroyed
    {
        get => !_collider.enabled;
        set => _collider.enabled = !value;
    }
    /// <summary>
    /// Starts it at health 0, without which BeginReset would refuse the first activation.
    /// </summary>
    protected override bool destroyedOnStart => true;

    private readonly PropertyBlock _glowPropertyBlock = new();
    private Collider _collider = null!;

    // Called by the match.

    /// <summary>On every peer, when the arena is loaded.</summary>
    public static void OnTankGameManagerCreated()
    {
        // Clients leave this null, so UpdateTarget does nothing there, although the handlers are
        // subscribed on every peer.
        if (NetworkTransportManager.isServer)
            _activeStaticResourcesCollection = new(validationFunction: null);
        TankPlayer.onPlayerAdded += OnPlayerAdded;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
    }

    public static void OnTankGameManagerDestroyed()
    {
        _activeStaticResourcesCollection = null;
        // The events are static and outlive the arena; a handler left behind would run twice per
        // player in the next match.
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
    }

    private static void OnPlayerAdded(TankPlayer player) => UpdateTarget();

    private static void OnPlayerRemoved(TankPlayer player) => UpdateTarget();

    /// <summary>
    /// Sets the same target however many players there are.
    /// </summary>
    private static void UpdateTarget()
    {
        if (_activeStaticResourcesCollection != null)
            _activeStaticResourcesCollection.targetActiveObjectCount = staticResources;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<Collider>()!;
    }

    // On the server. The base has operations of the same names, which mean that a client sees the object.

    void IRandomActiveObjectCollectionItem<StaticResource>.OnActivated()
    {
        sceneObject.SetActive(true);
        BeginReset();
    }

    void IRandomActiveObjectCollectionItem<StaticResource>.OnDeactivated() { }

    public override void Damage(TankPlayer.TankPlayerReference player, int amount, bool predicted)
    {
        if (!CanBeDamaged(amount))
            return;
        // Read before the base call, which lowers pendingHealth on the authority.
        var (resources, repairs) = GetContent(pendingHealth);
        base.Damage(player, amount, predicted);
        if (!localAuthority)
            return;
        var left = GetContent(pendingHealth);
        // Pending health stops at 0, so a hit far beyond the remaining health pays only down to
        // the curves' value at 0.
        Pay(player, resources - left.resources, repairs - left.repairs);
    }

    /// <summary>
    /// Amounts of 0 or less are skipped, so a curve that rises as health falls takes nothing from
    /// the player.
    /// </summary>
    private static void Pay(TankPlayer.TankPlayerReference player, int resources, int repairs)
    {
        var tank = player.tank;
        if (resources > 0)
            tank.GiveResources(resources);
        if (repairs > 0)
            tank.GiveHealth(player, repairs, vampire: false);
    }

    /// <summary>
    /// Each total is cut to a whole number before the caller subtracts, so rounding loses nothing
    /// over several hits. With maxHealth 3 and a straight curve from 0 to 10, the contents are 10,
    /// 6, 3 and 0, and three hits of 1 pay 4, 3 and 3.
    /// </summary>
    private (int resources, int repairs) GetContent(int atHealth)
    {
        float share = (float)atHealth / maxHealth;
        return ((int)resourcesOverHealthPercentage.curve.Evaluate(share), (int)regenerationOverHealthPercentage.curve.Evaluate(share));
    }

    protected override void OnDamaged(TankPlayer.TankPlayerReference player)
    {
        base.OnDamaged(player);
        materialSwap.OrNull()?.Swap();
        if (damagedAnimation == null)
            return;
        damagedAnimation.Stop();
        damagedAnimation.Play();
    }

    /// <summary>
    /// Runs when the pending health reaches 0, before OnObjectDestroyed plays the animation, whose
    /// scene object must be active by then.
    /// </summary>
    protected override void OnBeginDestroy()
    {
        base.OnBeginDestroy();
        explosionAnimation.OrNull()?.sceneObject.SetActive(true);
    }

    protected override void OnPendingHealthChanged()
    {
        base.OnPendingHealthChanged();
        // Follows the pending health, so the heap vanishes as soon as the breaking hit is known
        // and reappears when a reset is announced, while the collider changes only when either
        // takes effect.
        visualComponentRenderer.OrNull()?.sceneObject.SetActive(pendingHealth > 0);
    }

    protected override void OnHealthChanged()
    {
        base.OnHealthChanged();
        if (visualComponentRenderer == null)
            return;
        // Runs from 0 at full health to 1 at none; 3 of 4 health gives 0.25.
        _glowPropertyBlock.SetFloat(_glowPropertyId, 1 - (float)health / maxHealth);
        visualComponentRenderer.SetPropertyBlock(_glowPropertyBlock);
    }

    protected override void OnObjectDestroyed(TankPlayer.TankPlayerReference player)
    {
        base.OnObjectDestroyed(player);
        materialSwap.OrNull()?.ResetToDefaultMaterial();
        explosionAnimation.OrNull()?.Play();
        explosionParticle.OrNull()?.Play();
        if (!localAuthority)
            return;
        DropRest();
        _activeStaticResourcesCollection?.DeactivateObject(this);
    }

    private void DropRest()
    {
        // The curves' value at health 0 is the part that no hit has paid out.
        var (resources, repairs) = GetContent(0);
        if (resources > 0)
            NetworkWorldDynamicBehaviour
                .CreateNetworkObjectServer(resourceDropTemplate, connection: null, transform.position)
                ?.Drop(resources);
        if (repairs > 0)
            NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(healthDropTemplate, connection: null, transform.position)?.Drop(repairs);
    }
}
