namespace Game.Settings;

/// <summary>The weapons that a tank has at one time, and the look that goes with them.</summary>
public sealed class WeaponCollection : Asset
{
    public Avatar.Tank avatarTemplate = null!;

    /// <summary>Each belongs to the avatar's weapon of the same place.</summary>
    public Weapon[] weapons = [];
}

public enum WeaponFireType
{
    /// <summary>Fires while the trigger is held.</summary>
    Hold,

    /// <summary>Counts shots while the trigger is held, and fires all of them when it is let go.</summary>
    Release,
}

/// <summary>How one weapon fires. Angles are in degrees, times in seconds; shots count from 0 in each magazine.</summary>
public sealed class Weapon : Asset
{
    public TankSpawnedItem? projectileTemplate;
    public WeaponFireType fireType;

    /// <summary>0 or less never runs dry.</summary>
    public int shotsPerMagazine = -1;

    /// <summary>An empty magazine waits for the trigger to be let go.</summary>
    public bool onlyReloadOnRelease;

    /// <summary>What is loaded already may be fired.</summary>
    public bool allowInterruptReload = true;

    /// <summary>After this time a held trigger counts as let go; 0 or less never.</summary>
    public float autoReleaseTime = -1;

    /// <summary>Until the next shot, by the number of shots so far.</summary>
    public SelectableAnimationCurve shotDelay = new();
    public float reloadTime;

    /// <summary>One shot after the other in place of all at once.</summary>
    public bool usePartialReload;

    /// <summary>For one shot, by the number of shots that are loaded.</summary>
    public SelectableAnimationCurve partialReloadDelay = new();

    /// <summary>The fan over all shots that are fired together when the trigger is let go.</summary>
    public TankTurretFireCurve releaseSpread = new();
    public TankTurretFireCurve projectilesPerShot = new();

    /// <summary>The fan over the projectiles of one shot, and by how much each of them may miss its place.</summary>
    public TankTurretFireCurve projectileSpreadPerShot = new();
    public TankTurretFireCurve randomConeAngle = new();

    /// <summary>What part of the tank's own speed a projectile takes along.</summary>
    public TankTurretFireCurve velocityInheritance = new();

    public Effect? fireAudioEffect;

    /// <summary>Shown beside the player's own tank.</summary>
    public UI.HUD.Weapon? hud;

    /// <summary>One aiming mark between the muzzles in place of one for each.</summary>
    public bool averageAimingIndicators;
}
