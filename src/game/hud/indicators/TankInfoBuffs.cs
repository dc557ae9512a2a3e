/*
 * Shows one recycled icon for each active buff that has an icon, in a row centred on this object.
 * Each update counts those buffs, takes or returns icons until the numbers agree, and then walks
 * the buffs and the active icons in step.
 */
using System.Numerics;

namespace Game.UI;

/// <summary>A row of the buffs that a tank has, without those that have no icon.</summary>
public sealed class TankInfoBuffs : Component
{
    public TankInfoBuffIcon buffIconTemplate = null!;
    public float iconSpacing = 28;

    private BehaviourRecycler<TankInfoBuffIcon> _buffIconRecycler = null!;

    protected override void OnCreate() => _buffIconRecycler = new(buffIconTemplate);

    public void UpdateBuffs(TankComponents.Tank tank)
    {
        int count = 0;
        for (int i = 0; i < tank.activeBuffs; i++)
            if (tank.GetActiveBuff(i).buff!.icon != null)
                count++;
        // The places depend only on the count, so a buff that replaces another just changes what
        // its icon shows.
        if (_buffIconRecycler.activeObjects != count)
            ShowIcons(count);
        var node = _buffIconRecycler.firstActiveNode;
        // This must skip the same buffs as the count above, or the nodes would run out before the
        // buffs do.
        for (int i = 0; i < tank.activeBuffs; i++)
        {
            var active = tank.GetActiveBuff(i);
            if (active.buff!.icon == null)
                continue;
            node!.Value.UpdateDisplay(active);
            node = node.Next;
        }
    }

    private void ShowIcons(int count)
    {
        while (_buffIconRecycler.activeObjects > count)
            _buffIconRecycler.DeactivateObject(_buffIconRecycler.lastActiveObject);
        while (_buffIconRecycler.activeObjects < count)
        {
            var icon = _buffIconRecycler.ActivateObject().transform;
            icon.SetParent(transform, keepWorld: false);
            icon.localScale = Vector3.One;
        }
        // Centres the row: three icons start at -1 and stand at -28, 0 and 28 with a spacing of
        // 28; two stand at -14 and 14.
        float place = (1 - count) * 0.5f;
        for (var node = _buffIconRecycler.firstActiveNode; node != null; node = node.Next)
            node.Value.transform.localPosition = new(place++ * iconSpacing, 0, 0);
    }
}
