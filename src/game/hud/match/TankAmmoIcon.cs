using System.Numerics;

namespace Game.UI.HUD;

/// <summary>One shot of a weapon: ready, reloading or spent.</summary>
public sealed class TankAmmoIcon : RecycleableBehaviour<TankAmmoIcon>
{
    /// <summary>Shows a spent shot, behind the other two.</summary>
    public Image? disabledIcon;

    /// <summary>Filled when the shot is ready, or by its charge.</summary>
    public Image activeIcon = null!;

    /// <summary>Filled by the progress of reloading.</summary>
    public Image reloadingIcon = null!;

    private TankComponents.Weapon _weapon = null!;
    private int _index; // among the shots of its weapon

    public void Configure(TankComponents.Weapon weapon, int index, RectTransform parent, Vector2 localPosition, Vector2 sizeDelta)
    {
        _weapon = weapon;
        _index = index;
        var rectTransform = (RectTransform)transform;
        rectTransform.SetParent(parent, keepWorld: false);
        rectTransform.localScale = Vector3.One;
        rectTransform.sizeDelta = sizeDelta;
        rectTransform.localPosition = new(localPosition, 0);
    }

    public void UpdateDisplay() => (activeIcon.fill, reloadingIcon.fill) = GetFills();

    private (float active, float reloading) GetFills()
    {
        var settings = _weapon.settings;
        if (settings.shotsPerMagazine <= 0)
            return _weapon.normalizedShotProgress >= 1 ? (1, 0) : (0, _weapon.normalizedReloadProgress);
        if (settings.fireType == Settings.WeaponFireType.Release)
            return (GetCharge(), 0);
        if (_index < _weapon.shotsRemaining)
            return (1, 0);
        bool isLoading = !settings.usePartialReload || _index == _weapon.shotsRemaining;
        return (0, isLoading ? _weapon.normalizedReloadProgress : 0);
    }

    /// <summary>For weapons that fire on release: their shots are charged one after the other.</summary>
    private float GetCharge() =>
        _index < _weapon.shotNumber ? 1
        : _index == _weapon.shotNumber ? _weapon.normalizedShotProgress
        : 0;
}
