using System.Numerics;

namespace Game.UI.HUD;

/// <summary>The display of one weapon. The WeaponComponents on its children show the details.</summary>
public class Weapon : Component
{
    private readonly List<WeaponComponent> _components = [];
    private Vector2 _defaultSizeDelta;

    private RectTransform rectTransform => (RectTransform)transform;

    protected override void OnCreate()
    {
        GetComponentsBelow(_components);
        _defaultSizeDelta = rectTransform.sizeDelta;
    }

    /// <param name="sizeDelta">The available space. The display never exceeds its original size.</param>
    public virtual void Initialize(TankComponents.Weapon weapon, Vector2 sizeDelta)
    {
        rectTransform.sizeDelta = Vector2.Min(sizeDelta, _defaultSizeDelta);
        foreach (var component in _components)
            component.Initialize(weapon);
    }

    public virtual void UpdateDisplay()
    {
        foreach (var component in _components)
            component.UpdateDisplay();
    }
}

/// <summary>For a weapon with infinite ammunition.</summary>
public sealed class WeaponHoldInfinite : Weapon;

/// <summary>For a weapon that reloads the whole magazine at once.</summary>
public sealed class WeaponHoldMagazine : Weapon
{
    private const string infinite = "∞";

    public ProjectileIconCollection iconCollection = null!;
    public Image reloadIndicator = null!;

    /// <summary>Shows ∞ when the weapon has no magazine.</summary>
    public Text? shotsRemainingText;

    public override void Initialize(TankComponents.Weapon weapon, Vector2 sizeDelta)
    {
        base.Initialize(weapon, sizeDelta);
        if (shotsRemainingText != null && weapon.settings.shotsPerMagazine <= 0)
            shotsRemainingText.text = infinite;
    }
}

/// <summary>For a weapon that reloads one shot after the other.</summary>
public sealed class WeaponHoldPartialReload : Weapon
{
    public ProjectileIconCollection iconCollection = null!;
    public Image remainingAmmoIndicator = null!;
}
