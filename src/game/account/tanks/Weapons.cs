namespace Game.Settings;

/// <summary>The weapons that a tank has at one time, and the look that goes with them.</summary>
public sealed class WeaponCollection : Asset
{
    public Avatar.Tank avatarTemplate = null!;
    /// <summary>Each belongs to the avatar's weapon of the same place.</summary>
    public Weapon[] weapons = [];
}

/// <summary>How one weapon fires.</summary>
public sealed class Weapon : Asset
{
    /// <summary>0 or less never runs dry.</summary>
    public int shotsPerMagazine = -1;
    /// <summary>An empty magazine waits for the trigger to be let go.</summary>
    public bool onlyReloadOnRelease;
    /// <summary>What is loaded already may be fired.</summary>
    public bool allowInterruptReload = true;
    /// <summary>Seconds after which a held trigger counts as let go; 0 or less never.</summary>
    public float autoReleaseTime = -1;
    public float reloadTime;
    /// <summary>One shot after the other in place of all at once.</summary>
    public bool usePartialReload;
    /// <summary>One aiming mark between the muzzles in place of one for each.</summary>
    public bool averageAimingIndicators;
}
