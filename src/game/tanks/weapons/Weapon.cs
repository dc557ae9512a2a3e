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
        int cooldownMS = _localState.nextShotCooldownMS;
        _localState.Advance(deltaTimeMS);
        var before = state;
        switch (before)
        {
            case WeaponState.Reloading:
                UpdateReloadingInput(firingInput);
                break;
            case WeaponState.Firing:
                UpdateFiringInput(firingInput, latenessMS: cooldownMS > 0 ? deltaTimeMS - cooldownMS : 0, replay);
                break;
            default:
                UpdateReadyInput(firingInput);
                break;
        }
        if (state != before)
            _localState.currentStateTimeMS = 0;
    }

    private void UpdateReadyInput(bool firingInput)
    {
        if (firingInput)
            _localState.state = WeaponState.Firing;
    }

    /// <param name="latenessMS">For how long the next shot has been ready: steps are as long as the owner's frames.</param>
    private void UpdateFiringInput(bool firingInput, int latenessMS, bool replay)
    {
        if (_localState.nextShotCooldownMS == 0 && hasAmmo)
            CountShot(latenessMS, replay);
        if (firingInput && !IsReleasedByItself())
        {
            if (!hasAmmo && !settings.onlyReloadOnRelease && !firesOnRelease)
                BeginReloading();
            return;
        }
        if (firesOnRelease)
            Fire(shotNumber, replay);
        if (hasMagazine && shotNumber != 0)
            BeginReloading();
        else
        {
            _localState.shotNumber = 0;
            _localState.state = WeaponState.Ready;
        }
    }

    private bool IsReleasedByItself() =>
        firesOnRelease && settings.autoReleaseTime > 0 && _localState.currentStateTime >= settings.autoReleaseTime;

    /// <summary>The shot after a late one comes sooner, or a faster screen would fire more often.</summary>
    private void CountShot(int latenessMS, bool replay)
    {
        if (!firesOnRelease)
            Fire(shotNumber, replay);
        _localState.shotNumber = (byte)Math.Min(shotNumber + 1, byte.MaxValue);
        _localState.nextShotCooldownMS = (ushort)Math.Max(ToMilliseconds(settings.shotDelay, shotNumber) - latenessMS, 0);
    }

    /// <summary>A replayed shot must still advance the muzzle index, or the owner would see the wrong barrel fire.</summary>
    private void Fire(int shotNumber, bool replay)
    {
        if (replay ? WeaponFire.GetShots(this, shotNumber) > 0 : _fire.Fire(shotNumber, _localState.currentStateTime))
            IncrementMuzzleIndex();
    }

    private void IncrementMuzzleIndex() => _localState.muzzleIndex = (byte)((muzzleIndex + 1) % avatar.muzzles.Count);

    private void BeginReloading()
    {
        if (settings.usePartialReload)
            _localState.nextReloadCooldownMS = ToMilliseconds(settings.partialReloadDelay, shotsRemaining);
        else if (settings.reloadTime <= 0)
        {
            _localState.shotNumber = 0;
            _localState.state = WeaponState.Ready;
            return;
        }
        _localState.state = WeaponState.Reloading;
    }

    private void UpdateReloadingInput(bool firingInput)
    {
        if (settings.usePartialReload)
            LoadShot();
        else if (settings.reloadTime <= _localState.currentStateTime)
        {
            _localState.shotNumber = 0;
            _localState.nextShotCooldownMS = 0;
        }

        if (shotNumber == 0)
            _localState.state = firingInput ? WeaponState.Firing : WeaponState.Ready;
        else if (firingInput && settings.allowInterruptReload && shotsRemaining > 0)
            _localState.state = WeaponState.Firing;
    }

    private void LoadShot()
    {
        if (_localState.nextReloadCooldownMS > 0)
            return;
        _localState.shotNumber--;
        _localState.nextShotCooldownMS = 0;
        _localState.nextReloadCooldownMS = ToMilliseconds(settings.partialReloadDelay, shotsRemaining);
    }

    private static ushort ToMilliseconds(SelectableAnimationCurve delay, int shots) =>
        (ushort)Math.Clamp(Maths.RoundToInt(delay.curve.Evaluate(shots) * 1000), 0, ushort.MaxValue);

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
