namespace Game.UI.HUD;

/// <summary>Shows the loaded shots, or for weapons that fire on release the shots charged so far.</summary>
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

/// <summary>Shows how long the trigger has been held, relative to a maximum.</summary>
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

/// <summary>The maximum is the time after which a shot gains no more from holding.</summary>
public sealed class WeaponComponentHoldTime : WeaponComponentTriggerTime
{
    protected override float GetMaximumTime(TankComponents.Weapon weapon) => weapon.GetMaximumHoldTime();
}

/// <summary>The maximum is the time after which all shots of a salvo are charged.</summary>
public sealed class WeaponComponentShotsChargeTime : WeaponComponentTriggerTime
{
    protected override float GetMaximumTime(TankComponents.Weapon weapon) => weapon.GetMaximumShotsChargeTime();
}

/// <summary>Shows the progress of reloading; without a magazine, the cooldown until the next shot.</summary>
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

/// <summary>Shows the share of the magazine that is left.</summary>
public sealed class WeaponComponentShotsRemaininingIcon : WeaponComponent
{
    public Image shotsRemainingImage = null!;

    public override void UpdateDisplay()
    {
        sceneObject.SetActive(weapon.state != TankComponents.WeaponState.Ready);
        shotsRemainingImage.fill = (float)weapon.shotsRemaining / weapon.settings.shotsPerMagazine;
    }
}
