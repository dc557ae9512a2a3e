using System.Numerics;

namespace Game.UI;

/// <summary>A row of all buffs that a tank has.</summary>
public sealed class TankInfoBuffs : Component
{
    public TankInfoBuffIcon buffIconTemplate = null!;
    public float iconSpacing = 28;

    private BehaviourRecycler<TankInfoBuffIcon> _buffIconRecycler = null!;

    protected override void OnCreate() => _buffIconRecycler = new(buffIconTemplate);

    public void UpdateBuffs(TankComponents.Tank tank)
    {
        if (_buffIconRecycler.activeObjects != tank.activeBuffs)
            ShowIcons(tank.activeBuffs);
        int index = 0;
        for (var node = _buffIconRecycler.firstActiveNode; node != null; node = node.Next)
            node.Value.UpdateDisplay(tank.GetActiveBuff(index++));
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
        float place = (1 - count) * 0.5f;
        for (var node = _buffIconRecycler.firstActiveNode; node != null; node = node.Next)
            node.Value.transform.localPosition = new(place++ * iconSpacing, 0, 0);
    }
}
