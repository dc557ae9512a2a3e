namespace Game.UI.HUD;

/// <summary>The shots that are loaded, or counted for the moment when the trigger is let go.</summary>
public sealed class WeaponComponentCurrentShots : WeaponComponent
{
    public ProjectileIconCollection iconCollection = null!;

    public override void UpdateDisplay()
    {
        bool isUsed = weapon.state != TankComponents.WeaponState.Ready;
        sceneObject.SetActive(isUsed);
        if (isUsed)
            iconCollection.SetProjectileCount(
                weapon.settings.fireType == Settings.WeaponFireType.Release ? weapon.shotNumber : weapon.shotsRemaining
            );
    }
}

/// <summary>How long the trigger has been held, as a share of the longest time that counts.</summary>
public abstract class WeaponComponentTriggerTime : WeaponComponent
{
    public Image holdTimeIcon = null!;

    private float _maximumTime;

    public override void Initialize(TankComponents.Weapon weapon)
    {
        base.Initialize(weapon);
        _maximumTime = GetMaximumTime(weapon);
    }

    public override void UpdateDisplay()
    {
        sceneObject.SetActive(weapon.state == TankComponents.WeaponState.Firing);
        holdTimeIcon.fill = MathF.Min(weapon.holdTime, _maximumTime) / _maximumTime;
    }

    protected abstract float GetMaximumTime(TankComponents.Weapon weapon);
}

/// <summary>Until a shot gains nothing more from waiting.</summary>
public sealed class WeaponComponentHoldTime : WeaponComponentTriggerTime
{
    protected override float GetMaximumTime(TankComponents.Weapon weapon) => weapon.GetMaximumHoldTime();
}

/// <summary>Until all shots are counted that leave together.</summary>
public sealed class WeaponComponentShotsChargeTime : WeaponComponentTriggerTime
{
    protected override float GetMaximumTime(TankComponents.Weapon weapon) => weapon.GetMaximumShotsChargeTime();
}

/// <summary>How far the weapon is loaded again; without a magazine, how soon the next shot follows.</summary>
public sealed class WeaponComponentReloadIcon : WeaponComponent
{
    public Image reloadImage = null!;

    public override void UpdateDisplay()
    {
        float progress = weapon.normalizedReloadProgress;
        sceneObject.SetActive(weapon.settings.shotsPerMagazine <= 0 ? progress < 1 : progress > 0);
        reloadImage.fill = progress;
    }
}

/// <summary>The share of the magazine that is left.</summary>
public sealed class WeaponComponentShotsRemaininingIcon : WeaponComponent
{
    public Image shotsRemainingImage = null!;

    public override void UpdateDisplay()
    {
        sceneObject.SetActive(weapon.state != TankComponents.WeaponState.Ready);
        shotsRemainingImage.fill = (float)weapon.shotsRemaining / weapon.settings.shotsPerMagazine;
    }
}
