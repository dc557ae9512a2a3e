/*
 * Connects an NPC tank's settings, area and AI to the shared tank behaviour. On the server, Spawn
 * stores the settings and area and resets the driver; on clients, DeserializeNetworkState reads
 * the settings. Both then go through ConfigureForSettings for stats, avatar and weapons. While
 * this peer has authority, UpdateTank runs the driver, which picks targets from the collection
 * that the collider callbacks fill.
 */
namespace Game.TankComponents;

/// <summary>
/// An NPC tank. It belongs to no player, guards an area and attacks players' tanks that come near. <see cref="NPCTankDriver"/> is
/// its AI.
/// </summary>
public sealed class NPCTank : Tank
{
    /// <summary>Detects players' tanks nearby.</summary>
    public CircleCollider triggerCollider = null!;
    public Effect[] muzzleFlashes = [];
    public bool muzzleFlashPerProjectile;

    public Settings.NPCTank? settings { get; private set; }

    /// <summary>Null on clients.</summary>
    public NPCTankArea? area { get; private set; }

    public override bool controlledByPlayer => false;
    public override bool abandoned => false;
    /// <summary>
    /// Settings stay null until Spawn or DeserializeNetworkState has run, so this and the
    /// properties below need a fallback until then.
    /// </summary>
    public override int droppedResources => settings == null ? 0 : settings.droppedResources;
    public override string displayName => settings == null ? "" : settings.displayName.text;
    public override int stars => settings == null ? 0 : settings.stars;
    public override Sprite? icon => settings == null ? null : settings.icon;
    public override Effect[] muzzleFlashEffects => muzzleFlashes;
    public override bool createMuzzleFlashPerProjectile => muzzleFlashPerProjectile;

    private TankCollectionTrigger _tankCollectionTrigger = null!;
    private NPCTankDriver _driver = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _tankCollectionTrigger = new();
        // The driver shares this collection with the collider callbacks, so it must be created
        // first and kept for the tank's lifetime.
        _driver = new(this, _tankCollectionTrigger);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        // Detection only feeds the driver, which runs only with authority.
        triggerCollider.enabled = localAuthority;
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        // Drops the target and the nearby tanks, so that a later activation does not begin with
        // those of the previous one.
        _driver.target = null;
        _tankCollectionTrigger.Clear();
    }

    /// <summary>Called on the server after creating the tank.</summary>
    public void Spawn(Settings.NPCTank tankSettings, NPCTankArea tankArea)
    {
        // Must be set before ConfigureForSettings, which does nothing while settings are null. The
        // driver also reads settings and area once updates begin.
        settings = tankSettings;
        area = tankArea;
        triggerCollider.radius = tankSettings.targetDetectionRadius;
        _driver.Reset();
        ConfigureForSettings();
        Spawn();
    }

    /// <param name="messageDelay">Age of the state in seconds.</param>
    private void ConfigureForSettings(float messageDelay = 0)
    {
        if (settings == null)
            return;
        defaultStats.CopyFrom(settings.stats.stats);
        if (avatar == null)
            look.SetAvatar(settings.weaponCollection.avatarTemplate, settings.tankSkin);
        // Tested again because the step above may just have set the avatar, which supplies the
        // collider radius and is needed by the weapons.
        if (avatar != null)
        {
            localCollider.radius = remoteCollider.radius = avatar.colliderRadius;
            weaponCollection.Configure(settings.weaponCollection, avatar, TankPlayer.TankPlayerReference.nullReference);
        }
        // Backdates the refresh to when the state was sent: at network time 10 with a delay of
        // 0.2, it uses 9.8. Spawn uses the default delay of 0.
        RefreshStats(NetworkTime.now - messageDelay);
    }

    protected override void UpdateTank()
    {
        // A destroyed tank or one in a special state neither moves nor fires by itself. The driver
        // goes first, so the base update follows its movement and weapon input.
        if (localAuthority && !destroyed && specialState == TankSpecialState.None)
            _driver.Update();
        base.UpdateTank();
    }

    protected override void OnColliderEnter(Collider other) => _tankCollectionTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankCollectionTrigger.OnColliderExit(other);

    /// <summary>Also makes the attacker its target, if near enough.</summary>
    public override void Damage(TankPlayer.TankPlayerReference player, int amount, bool predicted)
    {
        base.Damage(player, amount, predicted);
        // Only an attacker that resolves to a player's tank counts. The driver then checks the
        // distance and may replace its current target.
        if (localAuthority && PlayerTank.GetTankForReference(player.tank.tankId) is { } attacker)
            _driver.OnAttacked(attacker);
    }

    protected override void OnDamagedServer(TankPlayer.TankPlayerReference player) { }

    protected override void OnDestroyedServer(TankPlayer.TankPlayerReference player) { }

    protected internal override TankPlayer.TankPlayerReference GetSpawnBallPlayer() => TankPlayer.TankPlayerReference.nullReference;

    // Teams. NPC tanks, and everything else without a player, do not damage each other.

    public override bool IsTeammate(TankPlayer.TankPlayerReference player) => player.isNullReference;

    public override bool IsOwner(TankPlayer.TankPlayerReference player) => false;

    // Network state for clients that start to see the tank.

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        // Settings go before the base state, and DeserializeNetworkState must read in the same
        // order.
        Settings.NPCTank.WriteTankSettings(writer, settings);
        base.SerializeNetworkState(writer, connection);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        settings = Settings.NPCTank.ReadTankSettings(reader);
        base.DeserializeNetworkState(reader, messageDelay);
        // Runs after both reads, when the settings are known, and passes on the message's age for
        // the stats.
        ConfigureForSettings(messageDelay);
    }
}
