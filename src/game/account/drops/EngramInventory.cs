using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>The engrams that a player has won and not opened yet, the oldest first.</summary>
public sealed class EngramInventory
{
    private const string unopenedPickupsKey = "UnopenedPickups";

    public event Action? onEngramsRefreshed;

    /// <summary>The engrams were asked for; the answer raises <see cref="onOpenEngrams"/> or <see cref="onOpenEngramsFailed"/>.</summary>
    public event Action? onBeginOpenEngrams;
    public event Action? onOpenEngramsFailed;
    public event Action<OpenEngramsResult>? onOpenEngrams;

    public int engrams => _engrams.Count;

    /// <summary>Null for those that this build does not know.</summary>
    private readonly List<Engram?> _engrams = [];

    /// <summary>Null if the index is out of range.</summary>
    public Engram? GetEngram(int index) => index >= 0 && index < _engrams.Count ? _engrams[index] : null;

    public void RefreshEngrams(IReadOnlyDictionary<string, string> playerData)
    {
        _engrams.Clear();
        var text = playerData.GetValueOrDefault(unopenedPickupsKey);
        foreach (var key in BackendClientAPI.DeserializeObject<List<string>>(text) ?? [])
            _engrams.Add(Engram.Get(key));
        Events.Raise(onEngramsRefreshed);
    }

    /// <summary>An engram was won in a match.</summary>
    public void OnEngramDropped(Engram engram) => _engrams.Add(engram);

    public void OnEngramsOpened(OpenEngramsResult result)
    {
        _engrams.Clear();
        foreach (var opened in result.items ?? [])
        {
            Log.Info("Opened Engram: ");
            Log.Info("Coins: " + opened.coins);
            foreach (var found in opened.tanks)
                Log.Info($"{found.tank.name}: {found.amount}");
        }
        Events.Raise(onOpenEngrams, result);
    }

    internal void BeginOpenEngrams() => Events.Raise(onBeginOpenEngrams);

    internal void FailOpenEngrams() => Events.Raise(onOpenEngramsFailed);
}
