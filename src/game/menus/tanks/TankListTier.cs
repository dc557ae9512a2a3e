using UIDesigner;

namespace Game.UI;

/// <summary>The tanks of one tier, as a grid that is filled column by column.</summary>
public sealed class TankListTier : ScrollListElement<TankTierCollection>, ILocalizedObject
{
    private const float lockedAlpha = 0.25f;

    /// <summary>Space to the left and right of the grid.</summary>
    public int horizontalPadding;
    public Text tierName = null!;

    /// <summary>A format for the number of the tier.</summary>
    public LocalizedString tierPrefix = new();
    public CanvasGroup fadeGroup = null!;

    /// <summary>Their colour tells whether the player has reached the tier.</summary>
    public Graphic[] colorizedGraphics = [];
    public Color lockedColor = Color.white;
    public Color unlockedColor = Color.white;

    private TankList _tankList = null!;
    private List<TankListTank> _tanks = [];
    private TankTierCollection? _collection;

    public override void Initialize(ScrollList<TankTierCollection> parent)
    {
        base.Initialize(parent);
        _tankList = (TankList)parent;
        _tanks = [];
    }

    public override void Refresh(int listIndex)
    {
        base.Refresh(listIndex);
        if (_collection != item)
            RefreshCollection();
        bool owned = item.tankList.Any(static tank => Hub.progressionCollection[tank].owned);
        bool hasNext = Hub.tierCostCollection.GetNextTier(Hub.playerProgress.tierXP, out var nextTier);
        bool unlocked = !hasNext || item.tier < nextTier;
        foreach (var graphic in colorizedGraphics)
            graphic.color = unlocked ? unlockedColor : lockedColor;
        fadeGroup.alpha = owned || unlocked ? 1 : lockedAlpha;
        for (int i = 0; i < _tanks.Count; i++)
            _tanks[i].Refresh(item.tankList[i]);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        ClearTanks();
    }

    private void RefreshCollection()
    {
        ClearTanks();
        _collection = item;
        var tile = ((RectTransform)_tankList.tankTemplate.transform).rect.size;
        var grid = new LayoutGrid(transform, item.tanks, tile, _tankList.rows, horizontalPadding);
        float listWidth = ((RectTransform)transform.parent!).sizeDelta.X;
        transform.localScale = new(Math.Min(listWidth / transform.sizeDelta.X, 1)); // many tanks are drawn smaller
        tierName.text = TextFormat.Apply(tierPrefix, (int)item.tier + 1);
        for (int i = 0; i < item.tanks; i++)
        {
            var tank = _tankList.GetTankListTank();
            tank.transform.SetParent(transform, keepWorld: false);
            grid.Place(tank.transform, i);
            tank.transform.siblingIndex = 1;
            _tanks.Add(tank);
        }
    }

    private void ClearTanks()
    {
        foreach (var tank in _tanks)
        {
            tank.transform.SetParent(null, keepWorld: false);
            tank.recycler.DeactivateObject(tank);
        }
        _tanks.Clear();
        _collection = null;
    }
}
