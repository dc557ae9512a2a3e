using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Finds the tanks that an opening brings for the first time, when the player has its contents already.</summary>
internal sealed class NewTanks
{
    /// <summary>Those that were claimed. Who presents them may empty it.</summary>
    public List<Settings.Tank> claimed { get; } = [];

    private readonly Dictionary<Settings.Tank, int> _copies = [];

    public void Clear()
    {
        claimed.Clear();
        _copies.Clear();
    }

    /// <summary>A tank may come in several entries, all of which count.</summary>
    public void Add(Settings.Tank tank, int amount) => _copies[tank] = _copies.GetValueOrDefault(tank) + amount;

    /// <summary>True for the first card of a new tank.</summary>
    public bool Claim(Settings.Tank tank)
    {
        var progress = Hub.progressionCollection[tank];
        bool isNew = progress.upgradeLevel == 0 && progress.collectionCount == _copies.GetValueOrDefault(tank);
        if (!isNew || claimed.Contains(tank))
            return false;
        claimed.Add(tank);
        return true;
    }
}
