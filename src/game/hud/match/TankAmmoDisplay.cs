using System.Numerics;

namespace Game.UI.HUD;

/// <summary>The ammunition of the player's tank: an icon for every shot of every weapon.</summary>
[CallOrder(late: 90)]
public sealed class TankAmmoDisplay : Component
{
    public TankAmmoIcon iconTemplate = null!;

    /// <summary>The background, which is wider than the icons by groundMargin on both sides.</summary>
    public RectTransform ground = null!;
    public float groundMargin = 10;

    /// <summary>Tells how a weapon is used that fires when the trigger is let go.</summary>
    public SceneObject releaseHint = null!;

    private const int unknown = -1;

    private readonly LocalPlayerFollower _player = new();
    private BehaviourRecycler<TankAmmoIcon> _ammoIconRecycler = null!;
    private int _level;

    private RectTransform rectTransform => (RectTransform)transform;

    protected override void OnCreate()
    {
        _ammoIconRecycler = new(iconTemplate);
        _player.ShowWithTank(sceneObject, OnTankAdded);
    }

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank) => _level = unknown;

    protected override void OnLateUpdate()
    {
        if (_player.tank is not { } tank)
            return;
        if (tank.level != _level)
        {
            _level = tank.level;
            UpdateWeapons(tank.weaponCollection);
        }
        for (var node = _ammoIconRecycler.firstActiveNode; node != null; node = node.Next)
            node.Value.UpdateDisplay();
    }

    /// <summary>Creates a column of icons for each weapon.</summary>
    private void UpdateWeapons(TankComponents.WeaponCollection weapons)
    {
        _ammoIconRecycler.DeactivateAll();
        var room = rectTransform.rect;
        float width = room.width / weapons.weapons;
        float reach = 0; // from the middle
        bool firesOnRelease = false;
        for (int i = 0; i < weapons.weapons; i++)
        {
            firesOnRelease |= weapons[i]!.settings.fireType == Settings.WeaponFireType.Release;
            var column = room with { x = room.x + i * width, width = width };
            reach = MathF.Max(reach, MathF.Abs(column.center.X - room.center.X) + CreateShotsForWeapon(weapons[i]!, column) / 2);
        }
        releaseHint.SetActive(firesOnRelease);
        ground.sizeDelta = ground.sizeDelta with { X = 2 * (reach + groundMargin) };
    }

    /// <summary>Creates a row of icons, as large as the column allows.</summary>
    /// <returns>The width of the row.</returns>
    private float CreateShotsForWeapon(TankComponents.Weapon weapon, Rect bounds)
    {
        int count = Math.Max(weapon.settings.shotsPerMagazine, 1);
        var size = ((RectTransform)iconTemplate.transform).sizeDelta;
        size *= MathF.Min(bounds.width / count / size.X, bounds.height / size.Y);
        var first = bounds.center - new Vector2((count - 1) * size.X / 2, 0);
        for (int i = 0; i < count; i++)
            _ammoIconRecycler.ActivateObject().Configure(weapon, i, rectTransform, first + new Vector2(i * size.X, 0), size);
        return count * size.X;
    }
}
