namespace Game.TankComponents;

/// <summary>
/// One weapon of a tank: a state machine for firing and reloading. It advances with each input step, on the authority and in the
/// owner's prediction alike. <see cref="WeaponFire"/> creates the shots.
/// </summary>
public sealed class Weapon : RecycleableObject<Weapon>
{
    public Tank tank { get; private set; } = null!;
    public TankPlayer.TankPlayerReference player { get; private set; }
    public Avatar.Weapon avatar { get; private set; } = null!;
    public Settings.Weapon settings { get; private set; } = null!;

    /// <summary>Index among the tank's weapons.</summary>
    public int index { get; private set; }

    public WeaponNetworkState localState => _localState;
    public WeaponState state => _localState.state;
    public int shotNumber => _localState.shotNumber;
    public int muzzleIndex => _localState.muzzleIndex;
    public int shotsRemaining => settings.shotsPerMagazine - shotNumber;
    public bool hasAmmo => !hasMagazine || shotsRemaining > 0;

    /// <summary>Seconds for which the trigger has been held.</summary>
    public float holdTime => state == WeaponState.Firing ? _localState.currentStateTime : 0;

    private bool hasMagazine => settings.shotsPerMagazine > 0;
    private bool firesOnRelease => settings.fireType == Settings.WeaponFireType.Release;

    private readonly WeaponFire _fire;
    private WeaponNetworkState _localState;
    private WeaponNetworkState _remoteState; // on the owner: the last state that the authority confirmed

    public Weapon() => _fire = new(this);

    public override void OnActivate()
    {
        _localState = default;
        _remoteState = default;
    }

    public void Configure(
        Tank tank,
        TankPlayer.TankPlayerReference player,
        Avatar.Weapon avatar,
        Settings.Weapon settings,
        NetworkWorldIdMessageHandlerDelayed<WeaponFiredMessage> weaponFiredMessageHandler,
        int index
    )
    {
        this.tank = tank;
        this.player = player;
        this.avatar = avatar;
        this.settings = settings;
        this.index = index;
        _fire.Configure(weaponFiredMessageHandler);
    }

    public void ResetToRemoteState() => _localState = _remoteState;

    /// <summary>The state may predate a level-up, so its muzzle index can be out of range.</summary>
    public void OnRemoteStateUpdated(WeaponNetworkState remoteState)
    {
        _remoteState = remoteState;
        if (remoteState.muzzleIndex >= avatar.muzzles.Count)
            _remoteState.muzzleIndex = 0;
    }

    /// <param name="replay">Prediction repeats an old step, whose shots were already fired.</param>
    public void UpdateInput(bool firingInput, int deltaTimeMS, bool replay)
    {
        var before = _localState;
        _localState.Advance(deltaTimeMS);
        int latenessMS = before.state switch
        {
            WeaponState.Reloading => UpdateReloadingInput(firingInput, deltaTimeMS, before.nextReloadCooldownMS),
            WeaponState.Firing => UpdateFiringInput(firingInput, GetShotLateness(before, deltaTimeMS), replay),
            _ => UpdateReadyInput(firingInput),
        };
        if (state != before.state)
            _localState.currentStateTimeMS = (ushort)latenessMS;
    }

    // A step is as long as a frame of the owner, so shots are fired and loaded a little late. What follows them comes sooner by that, or a
    // faster screen would fire more often. Each of these returns for how many milliseconds the next state has been due.

    private int UpdateReadyInput(bool firingInput)
    {
        if (firingInput)
            _localState.state = WeaponState.Firing;
        return 0;
    }

    /// <summary>The first shot after a reload has been ready since the state began.</summary>
    private static int GetShotLateness(WeaponNetworkState before, int deltaTimeMS) =>
        before.nextShotCooldownMS > 0 ? deltaTimeMS - before.nextShotCooldownMS : before.currentStateTimeMS;

    private int UpdateFiringInput(bool firingInput, int latenessMS, bool replay)
    {
        if (_localState.nextShotCooldownMS == 0 && hasAmmo)
            CountShot(latenessMS, replay);
        else
            latenessMS = 0;
        if (firingInput && !IsReleasedByItself())
        {
            if (!hasAmmo && !settings.onlyReloadOnRelease && !firesOnRelease)
                BeginReloading(latenessMS);
            return latenessMS;
        }
        if (firesOnRelease)
            Fire(shotNumber, replay);
        if (hasMagazine && shotNumber != 0)
            BeginReloading(latenessMS: 0);
        else
        {
            _localState.shotNumber = 0;
            _localState.state = WeaponState.Ready;
        }
        return 0;
    }

    private bool IsReleasedByItself() =>
        firesOnRelease && settings.autoReleaseTime > 0 && _localState.currentStateTime >= settings.autoReleaseTime;

    private void CountShot(int latenessMS, bool replay)
    {
        if (!firesOnRelease)
            Fire(shotNumber, replay);
        _localState.shotNumber = (byte)Math.Min(shotNumber + 1, byte.MaxValue);
        // Never 0, which stands for a shot that has been ready since the state began.
        _localState.nextShotCooldownMS = (ushort)Math.Max(ToMilliseconds(settings.shotDelay, shotNumber) - latenessMS, 1);
    }

    /// <summary>A replayed shot must still advance the muzzle index, or the owner would see the wrong barrel fire.</summary>
    private void Fire(int shotNumber, bool replay)
    {
        if (replay ? WeaponFire.GetShots(this, shotNumber) > 0 : _fire.Fire(shotNumber, _localState.currentStateTime))
            IncrementMuzzleIndex();
    }

    private void IncrementMuzzleIndex() => _localState.muzzleIndex = (byte)((muzzleIndex + 1) % avatar.muzzles.Count);

    private void BeginReloading(int latenessMS)
    {
        if (settings.usePartialReload)
            AwaitNextShot(latenessMS);
        else if (settings.reloadTime <= 0)
        {
            _localState.shotNumber = 0;
            _localState.state = WeaponState.Ready;
            return;
        }
        _localState.state = WeaponState.Reloading;
    }

    /// <param name="cooldownMS">The time until the next shot is loaded, before this step.</param>
    private int UpdateReloadingInput(bool firingInput, int deltaTimeMS, int cooldownMS)
    {
        int latenessMS = settings.usePartialReload
            ? deltaTimeMS - cooldownMS
            : _localState.currentStateTimeMS - ToMilliseconds(settings.reloadTime);
        if (latenessMS >= 0)
            Load(latenessMS);
        if (shotNumber == 0)
            _localState.state = firingInput ? WeaponState.Firing : WeaponState.Ready;
        else if (firingInput && settings.allowInterruptReload && shotsRemaining > 0)
            _localState.state = WeaponState.Firing;
        return latenessMS < 0 ? 0 : latenessMS + deltaTimeMS; // the first shot comes one step later
    }

    private void Load(int latenessMS)
    {
        _localState.nextShotCooldownMS = 0;
        _localState.shotNumber = (byte)(settings.usePartialReload ? shotNumber - 1 : 0);
        if (settings.usePartialReload)
            AwaitNextShot(latenessMS);
    }

    private void AwaitNextShot(int latenessMS) =>
        _localState.nextReloadCooldownMS = (ushort)Math.Max(ToMilliseconds(settings.partialReloadDelay, shotsRemaining) - latenessMS, 0);

    private static ushort ToMilliseconds(SelectableAnimationCurve delay, int shots) => ToMilliseconds(delay.curve.Evaluate(shots));

    private static ushort ToMilliseconds(float seconds) => (ushort)Math.Clamp(Maths.RoundToInt(seconds * 1000), 0, ushort.MaxValue);

    /// <summary>Called when the authority reports a shot; the owner has already predicted it.</summary>
    public void PlayFireEffects(int muzzleIndex) => _fire.PlayFireEffects(muzzleIndex);

    // Values from 0 to 1 for the HUD.

    public float normalizedShotProgress =>
        (firesOnRelease && state != WeaponState.Firing) || (!firesOnRelease && state == WeaponState.Reloading)
            ? 0
            : GetProgress(_localState.nextShotCooldown, settings.shotDelay.curve.Evaluate(shotNumber));

    public float normalizedReloadProgress =>
        !hasMagazine ? normalizedShotProgress
        : state != WeaponState.Reloading ? 0
        : settings.usePartialReload
            ? GetProgress(_localState.nextReloadCooldown, settings.partialReloadDelay.curve.Evaluate(shotsRemaining))
        : _localState.currentStateTime / settings.reloadTime;

    private static float GetProgress(float cooldown, float delay) => delay > 0 ? 1 - Math.Clamp(cooldown / delay, 0, 1) : 1;

    /// <summary>The hold time after which charging changes nothing any more.</summary>
    public float GetMaximumHoldTime() =>
        Math.Max(settings.projectileTemplate.OrNull()?.GetMaximumHoldTime() ?? 0, GetMaximumSettingsHoldTime());

    private float GetMaximumSettingsHoldTime()
    {
        float longest = -1;
        foreach (
            var curve in (ReadOnlySpan<TankTurretFireCurve>)
                [
                    settings.releaseSpread,
                    settings.projectilesPerShot,
                    settings.projectileSpreadPerShot,
                    settings.randomConeAngle,
                    settings.velocityInheritance,
                ]
        )
            longest = Math.Max(longest, TankSpawnedItemNode.TankTurretFireCurveMaxTime(curve, TankTurretFireCurveType.HoldTime));
        return longest;
    }

    /// <summary>Seconds to charge a full magazine, for weapons that fire on release.</summary>
    public float GetMaximumShotsChargeTime() =>
        firesOnRelease && settings.shotDelay.type == SelectableAnimationCurveType.Constant
            ? (settings.shotsPerMagazine - 1) * settings.shotDelay.curve.Evaluate(0)
            : 0;
}
