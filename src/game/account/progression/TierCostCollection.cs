using BackendPlatform.Client;

namespace Game;

/// <summary>The experience at which each tier after the first begins. Empty before a login.</summary>
public sealed class TierCostCollection
{
    private readonly List<int> _costs = [];

    /// <summary>-1 if the tier has no next one.</summary>
    public int this[TankTier tier] => this[(int)tier];

    /// <summary>-1 if the index is out of range.</summary>
    public int this[int index] => index >= 0 && index < _costs.Count ? _costs[index] : -1;

    public void UpdateCosts(IReadOnlyDictionary<string, string> titleData)
    {
        _costs.Clear();
        _costs.AddRange(BackendClientAPI.DeserializeObject<List<int>>(titleData.GetValueOrDefault("TierCosts")) ?? []);
    }

    public TankTier GetCurrentTier(int tierXP) => (TankTier)GetTierIndex(tierXP);

    /// <summary>False in the last tier, which is given then.</summary>
    public bool GetNextTier(int tierXP, out TankTier tier)
    {
        int index = GetTierIndex(tierXP);
        bool hasNext = index < _costs.Count;
        tier = (TankTier)(hasNext ? index + 1 : index);
        return hasNext;
    }

    /// <summary>How much of the way to the next tier is done, from 0 to 1; 0 in the last tier.</summary>
    public float GetCurrentTierPercent(int tierXP)
    {
        int index = GetTierIndex(tierXP);
        return index < _costs.Count ? (float)GetCurrentTierProgress(tierXP) / (_costs[index] - GetTierStart(index)) : 0;
    }

    /// <summary>The experience gained in the current tier; 0 in the last one.</summary>
    public int GetCurrentTierProgress(int tierXP)
    {
        int index = GetTierIndex(tierXP);
        return index < _costs.Count ? tierXP - GetTierStart(index) : 0;
    }

    private int GetTierIndex(int tierXP)
    {
        int index = _costs.FindIndex(cost => cost > tierXP);
        return index >= 0 ? index : _costs.Count;
    }

    private int GetTierStart(int index) => index > 0 ? _costs[index - 1] : 0;
}
