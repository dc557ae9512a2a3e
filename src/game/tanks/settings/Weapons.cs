namespace Game.Settings;

/// <summary>A set of weapons and the matching avatar.</summary>
public sealed class WeaponCollection : Asset
{
    public Avatar.Tank avatarTemplate = null!;

    /// <summary>Matches the avatar's weapons by index.</summary>
    public Weapon[] weapons = [];
}

public enum WeaponFireType
{
    /// <summary>Fires while the trigger is held.</summary>
    Hold,

    /// <summary>Charges shots while the trigger is held, and fires them all on release.</summary>
    Release,
}

/// <summary>How one weapon fires. Angles are in degrees, times in seconds. Shot numbers start at 0 in each magazine.</summary>
public sealed class Weapon : Asset
{
    public TankSpawnedItem? projectileTemplate;
    public WeaponFireType fireType;

    /// <summary>At 0 or less the magazine is infinite.</summary>
    public int shotsPerMagazine = -1;

    /// <summary>An empty magazine reloads only after the trigger is released.</summary>
    public bool onlyReloadOnRelease;

    /// <summary>Firing during a reload is possible with the shots already loaded.</summary>
    public bool allowInterruptReload = true;

    /// <summary>The trigger releases itself after this time. At 0 or less it never does.</summary>
    public float autoReleaseTime = -1;

    /// <summary>Delay until the next shot, by shot number.</summary>
    public SelectableAnimationCurve shotDelay = new();
    public float reloadTime;

    /// <summary>Reloads shot by shot instead of the whole magazine at once.</summary>
    public bool usePartialReload;

    /// <summary>Reload time of one shot, by the number of shots loaded.</summary>
    public SelectableAnimationCurve partialReloadDelay = new();

    /// <summary>Total spread of the shots that are fired on release.</summary>
    public TankTurretFireCurve releaseSpread = new();
    public TankTurretFireCurve projectilesPerShot = new();

    /// <summary>Total spread of the projectiles of one shot.</summary>
    public TankTurretFireCurve projectileSpreadPerShot = new();

    /// <summary>Random deviation of each projectile.</summary>
    public TankTurretFireCurve randomConeAngle = new();

    /// <summary>Share of the tank's velocity that projectiles inherit.</summary>
    public TankTurretFireCurve velocityInheritance = new();

    public Effect? fireAudioEffect;

    /// <summary>The HUD element beside the player's own tank.</summary>
    public UI.HUD.Weapon? hud;

    /// <summary>Shows a single aiming indicator between the muzzles instead of one for each.</summary>
    public bool averageAimingIndicators;
}
