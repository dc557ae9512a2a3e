/*
 * Moves itself to the tank's place on the canvas in each late update, then refreshes the weapon
 * displays. These are copies of the templates in the weapons' settings, rebuilt when the tank's
 * level differs from the remembered one.
 */
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Follows the player's tank on the screen, and contains the display of each of its weapons.</summary>
[CallOrder(late: 90)]
public sealed class WeaponCollection : Component
{
    public RectTransform weaponArea = null!;

    private const int maxWeapons = 12;
    private const int unknown = -1;

    private readonly LocalPlayerFollower _player = new();
    private readonly FiniteList<Weapon> _weapons = new(maxWeapons);
    private int _level;

    protected override void OnCreate() => _player.ShowWithTank(sceneObject, OnTankAdded);

    protected override void OnRemove() => _player.End();

    /// <summary>
    /// A new tank may have the same level as the former one; without the reset, the displays would
    /// stay bound to the former tank's weapons.
    /// </summary>
    private void OnTankAdded(PlayerTank tank) => _level = unknown;

    protected override void OnLateUpdate()
    {
        // The tank is tested before the controller is read, as a follower with a tank is taken to
        // have a controller.
        if (
            transform.parent is not RectTransform screen
            || _player.tank is not { } tank
            || _player.controller!.cameraFollowCamera is not { } camera
        )
            return;
        transform.localPosition = new(screen.WorldToCanvasPosition(camera, tank.transform.position), 0);
        if (tank.level != _level)
        {
            _level = tank.level;
            CreateWeapons(tank.weaponCollection);
        }
        for (int i = 0; i < _weapons.Count; i++)
            _weapons[i].UpdateDisplay();
    }

    private void CreateWeapons(TankComponents.WeaponCollection weapons)
    {
        // Destroyed before the list is cleared, since the list holds the references needed for it.
        for (int i = 0; i < _weapons.Count; i++)
            SceneObject.Destroy(_weapons[i].sceneObject);
        _weapons.Clear();
        // Weapons without a template take no place in the list, and the loop ends once it is full.
        for (int i = 0; i < weapons.weapons && !_weapons.Full; i++)
            if (weapons[i]!.settings.hud is { } template)
                _weapons.Add(CreateWeapon(template, weapons[i]!));
    }

    private Weapon CreateWeapon(Weapon template, TankComponents.Weapon weapon)
    {
        var display = SceneObject.Copy(template, weaponArea);
        display.transform.localScale = Vector3.One;
        display.transform.localPosition = default;
        // Offers the whole area; Weapon.Initialize limits it to the display's original size.
        display.Initialize(weapon, weaponArea.rect.size);
        return display;
    }
}
