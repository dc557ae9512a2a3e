namespace Game.UI;

/// <summary>All tanks of the game, with a row for each tier that has any.</summary>
public sealed class TankList : ScrollList<TankTierCollection>
{
    public TankListTank tankTemplate = null!;
    public TankListSelectedTankPopup popup = null!;

    /// <summary>Rows of tiles in each tier.</summary>
    public int rows = 1;

    private BehaviourRecycler<TankListTank> _tankListTankRecycler = null!;

    protected override void OnCreate()
    {
        items = Settings.Tank.tiers;
        _tankListTankRecycler = new(tankTemplate);
        Hub.progressionCollection.onRefreshed += Refresh;
        Hub.playerProgress.onRefreshed += Refresh;
        Settings.Tank.onSelectedTankChanged += OnSelectedTankChanged;
        base.OnCreate();
    }

    protected override void OnStart() => UpdateElementPositions();

    protected override void OnRemove()
    {
        Hub.progressionCollection.onRefreshed -= Refresh;
        Hub.playerProgress.onRefreshed -= Refresh;
        Settings.Tank.onSelectedTankChanged -= OnSelectedTankChanged;
    }

    /// <summary>Upper rows are drawn over lower ones.</summary>
    public override void Refresh()
    {
        base.Refresh();
        for (var row = firstRow; row is not null; row = row.Next)
            row.Value.transform.siblingIndex = 0;
    }

    public TankListTank GetTankListTank()
    {
        var tile = _tankListTankRecycler.ActivateObject();
        tile.list = this;
        return tile;
    }

    public void OnTankClicked(Settings.Tank tank) => popup.Show(tank);

    public void UseTank(Settings.Tank tank) => Settings.Tank.selectedSettings = tank;

    protected override int GetTargetElementCount() => items!.Count(ShouldCreateEntryForElement);

    protected override bool ShouldCreateEntryForElement(TankTierCollection item) => item.tanks > 0;

    private void OnSelectedTankChanged(Settings.Tank? tank) => Refresh();
}
