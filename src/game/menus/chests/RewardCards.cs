namespace Game;

/// <summary>
/// The cards for what was in a chest or in capsules, and the tanks among it that the player did not have. He has all of it before the cards
/// are made.
/// </summary>
internal sealed class RewardCards
{
    /// <summary>In the order in which they were added.</summary>
    public List<ChestOpenCard> shown { get; } = [];

    private readonly List<Settings.Tank> _newTanks = [];
    private readonly Dictionary<Settings.Tank, int> _copies = [];

    /// <summary>Comes before <see cref="ClaimNew"/>, for all entries: a tank may be in several.</summary>
    public void CountCopies(Settings.Tank tank, int amount) => _copies[tank] = _copies.GetValueOrDefault(tank) + amount;

    public T Add<T>(T template, Transform parent)
        where T : ChestOpenCard
    {
        var card = SceneObject.Copy(template, parent);
        shown.Add(card);
        return card;
    }

    /// <summary>True for the first card of a new tank.</summary>
    public bool ClaimNew(Settings.Tank tank)
    {
        var progress = Hub.progressionCollection[tank];
        bool isNew = progress.upgradeLevel == 0 && progress.collectionCount == _copies.GetValueOrDefault(tank);
        if (!isNew || _newTanks.Contains(tank))
            return false;
        _newTanks.Add(tank);
        return true;
    }

    /// <summary>One after the other, for as long as the player looks at them. Without any, it is over at once.</summary>
    public void PresentNewTanks(UI.NewTankPopup popup, Action onClosed)
    {
        if (_newTanks.Count > 0)
            popup.Show(_newTanks, onClosed);
        else
            onClosed();
    }

    public void Clear()
    {
        foreach (var card in shown)
            SceneObject.Destroy(card.sceneObject);
        shown.Clear();
        _newTanks.Clear();
        _copies.Clear();
    }
}
