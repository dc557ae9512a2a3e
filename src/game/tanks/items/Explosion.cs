/*
 * Deals area damage and healing on the authority, and shows the effect on all peers. Explode
 * stores the player and radius, collects the colliders in range once, and gives each matching
 * receiver an amount that depends on its distance. Other peers get only the player, radius and
 * position, through DeserializeNetworkState, and deal nothing there. OnActivate starts the effects
 * and the clock, and OnUpdate ends the explosion after its duration.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// One damage rule with its final amounts. GetAmount interpolates between centre and edge.
/// </summary>
public sealed class ExplosionDamageSettings
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    public int centerDamage;
    public int edgeDamage;
}

/// <summary>
/// One healing rule with its final amounts, interpolated in the same way.
/// </summary>
public sealed class ExplosionHealSettings
{
    public TankTeamFlags collisionFlags = TankTeamFlags.TankTeammate;
    public int centerHealing;
    public int edgeHealing;
}

/// <summary>
/// Damages and heals once, less with distance, and then only plays its effect. The visuals are made for a radius of 1 and are
/// scaled.
/// </summary>
public sealed class Explosion : NetworkWorldDynamicBehaviour
{
    private const float innerRadius = 0.05f; // share of the radius that gets the full amount

    /// <summary>Seconds for which the effect is visible.</summary>
    public float duration = 1;

    /// <summary>
    /// Clients show it with the playback delay of tanks, to match the tank that makes it. Others appear when the shot or mine goes that
    /// makes them.
    /// </summary>
    public bool matchesTank;

    /// <summary>
    /// Reused buffer for the query in Explode, with room for 20 colliders.
    /// </summary>
    private readonly Collider[] _overlappingColliders = new Collider[20];
    private ParticleSystem? _particleSystem;
    private AudioSource? _audioSource;
    private CircleCollider _distanceCollider = null!;
    private TankPlayer.TankPlayerReference _player;
    private float _radius;
    private double _endTime;

    protected override void OnCreate()
    {
        base.OnCreate();
        _particleSystem = GetComponent<ParticleSystem>();
        _audioSource = GetComponent<AudioSource>();
        // Has the radius for a scale of 1. SetRadius scales the transform, and the collider with
        // it.
        _distanceCollider = sceneObject.AddComponent<CircleCollider>();
        _distanceCollider.radius = innerRadius;
        _distanceCollider.enabled = false; // used for distance queries only
    }

    public override void OnActivate()
    {
        base.OnActivate();
        // Counted from activation, so that an explosion that appears late is still shown for its
        // full duration.
        _endTime = Time.time + duration;
        _particleSystem?.Play();
        _audioSource?.Play();
    }

    protected override float GetActivateDelay() => matchesTank ? base.GetActivateDelay() : 0;

    /// <summary>
    /// An explosion that does not match the tank has no delay. It is held back here instead, for as
    /// long as the player's projectile may still bring it to this place.
    /// </summary>
    protected override bool canActivate => matchesTank || !Projectile.MayStillBring(_player, transform.position);

    protected override void OnUpdate()
    {
        if (Time.time < _endTime)
            return;
        // Only the authority removes the network object. Other peers just hide their copy.
        if (localAuthority)
            DestroyNetworkObjectServer(this);
        else
            sceneObject.SetActive(false);
        _particleSystem?.Stop();
        _audioSource?.Stop();
    }

    /// <summary>
    /// Keeps the field and the scale in step: GetShare divides by the one, while the visuals and
    /// the distance collider follow the other.
    /// </summary>
    public void SetRadius(float radius)
    {
        _radius = radius;
        transform.localScale = new(radius);
    }

    /// <summary>Called on the authority after creating the explosion.</summary>
    public void Explode(
        TankPlayer.TankPlayerReference player,
        float radius,
        ExplosionDamageSettings[] damageSettings,
        ExplosionHealSettings[] healSettings,
        bool predicted
    )
    {
        // Clients also place it at Z 0 when they read the state.
        transform.position = transform.position with { Z = 0 };
        // Player and radius must be set before the loop: GetReceiver judges friend and enemy by
        // the player, and GetShare needs the radius and the scaled collider.
        _player = player;
        SetRadius(radius);
        int count = Physics.OverlapCircle(
            transform.position.AsVector2(),
            radius,
            GetLayers(damageSettings, healSettings),
            _overlappingColliders
        );
        // Each rule is applied by itself, so a hitbox that matches two damage rules is damaged
        // twice.
        for (int i = 0; i < count; i++)
        {
            foreach (var setting in damageSettings)
                DamageCollider(_overlappingColliders[i], setting, predicted);
            foreach (var setting in healSettings)
                HealCollider(_overlappingColliders[i], setting);
        }
    }

    private static int GetLayers(ExplosionDamageSettings[] damageSettings, ExplosionHealSettings[] healSettings)
    {
        // One query covers the layers of all rules together. Enemies, teammates and the owner
        // share the same tank layers, so GetReceiver must still check the flags of each rule.
        DamageReceiverCollisionFlags flags = 0;
        foreach (var setting in damageSettings)
            flags |= setting.collisionFlags;
        foreach (var setting in healSettings)
            flags |= DamageReceiverCollision.GetDamageReceiverCollisionFlags(setting.collisionFlags);
        return DamageReceiverCollision.GetDamageReceiverCollisionMask(flags);
    }

    private void DamageCollider(Collider collider, ExplosionDamageSettings setting, bool predicted)
    {
        // The distance is measured last, only for hitboxes that the rule accepts.
        if (GetReceiver(collider, setting.collisionFlags) is { } receiver && GetShare(collider) is { } share)
            receiver.Damage(_player, GetAmount(setting.centerDamage, setting.edgeDamage, share), predicted);
    }

    private void HealCollider(Collider collider, ExplosionHealSettings setting)
    {
        var flags = DamageReceiverCollision.GetDamageReceiverCollisionFlags(setting.collisionFlags);
        // Healing reaches only tank hitboxes that are linked to a tank. Other receivers fail the
        // pattern and are skipped.
        if (GetReceiver(collider, flags) is TankDamageReceiverCollision { damageReceiver: { } tank } && GetShare(collider) is { } share)
            tank.GiveHealth(_player, GetAmount(setting.centerHealing, setting.edgeHealing, share), vampire: false);
    }

    /// <summary>Null if the flags exclude the hitbox, or if the player hits the tank's other one.</summary>
    private DamageReceiverCollision? GetReceiver(Collider collider, DamageReceiverCollisionFlags flags) =>
        collider.GetComponent<DamageReceiverCollision>() is { } receiver
        && (receiver.GetCollisionFlags(_player) & flags) != 0
        && receiver.CanBeDamagedByPlayer(_player)
            ? receiver
            : null;

    /// <summary>Distance as a share of the radius, from 0 to 1. Null if it cannot be measured.</summary>
    private float? GetShare(Collider collider)
    {
        // Measured from the rim of the small inner circle. A hitbox that overlaps it has a
        // distance of 0 or less, which is clamped to 0 and gets the full centre amount. A distance
        // of 1 with a radius of 4 gives 0.25. A radius of 0 avoids the division and counts as the
        // centre.
        if (Physics.Distance(_distanceCollider, collider, out float distance))
            return _radius > 0 ? Math.Clamp(distance / _radius, 0, 1) : 0;
        Log.Info("Collider Distance Invalid");
        return null;
    }

    /// <summary>
    /// Centre 100 and edge 20 with a share of 0.25 give 80. An edge amount above the centre works
    /// too, and then grows with distance.
    /// </summary>
    private static int GetAmount(int center, int edge, float share) => Maths.RoundToInt(center + (edge - center) * share);

    /// <summary>
    /// DeserializeNetworkState must read the same values in the same order. The amounts are not
    /// sent, as only the authority applies them.
    /// </summary>
    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        TankPlayer.SerializeTankPlayerReference(writer, _player);
        writer.Write(_radius);
        WritePosition(writer, connection, transform.position.AsVector2());
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _player = TankPlayer.DeserializeTankPlayerReference(reader);
        // Goes through SetRadius so that the visuals are scaled on this peer too.
        SetRadius(reader.ReadFloat());
        transform.position = new(ReadPosition(reader), 0);
    }

    protected override void OnEditorDraw() => EditorView.DrawSphere(transform.position, _radius);
}
