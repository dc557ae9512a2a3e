namespace Game.UI.HUD;

/// <summary>A part of a weapon's display. It hides while it has nothing to show.</summary>
public abstract class WeaponComponent : Component
{
    protected TankComponents.Weapon weapon { get; private set; } = null!;

    public virtual void Initialize(TankComponents.Weapon weapon) => this.weapon = weapon;

    public abstract void UpdateDisplay();
}
