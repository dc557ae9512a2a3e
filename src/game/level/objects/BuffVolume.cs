/*
 * Compares, at each update, the players whose tanks are in the area with those who already hold
 * its buff, and gives or takes back the difference. The match fills the shared list of volumes
 * when the world is created, updates them while it runs and clears the list at the end. Switching
 * a volume off empties its tanks in the base class, so its next update takes the buffs back.
 */
namespace Game;

/// <summary>Gives each player's tank a buff while it is inside.</summary>
public sealed class BuffVolume : StaticTriggerableVolume
{
    public TankBuff buff = null!;

    private const int maxPlayers = 100;

    private static readonly List<BuffVolume> _buffVolumes = [];

    private readonly FiniteList<TankPlayer.TankPlayerReference> _players = new(maxPlayers);
    private readonly Dictionary<TankPlayer.TankPlayerReference, TankBuffManager.ActiveTankBuff> _buffReferences = [];
    private readonly HashSet<TankPlayer.TankPlayerReference> _touchingPlayers = [];

    // Called by the match.

    public static void OnNetworkWorldCreated() => Scenes.FindAll(_buffVolumes);

    public static new void OnNetworkWorldDestroyed() => _buffVolumes.Clear();

    public static void UpdateBuffVolumes()
    {
        // Buffed players count too: a volume with 0 tanks and 1 buffed player must run once more
        // to take the buff back.
        foreach (var volume in _buffVolumes)
            if (volume.tanks.Count + volume._players.Count > 0)
                volume.UpdateBuffVolume();
    }

    private void UpdateBuffVolume()
    {
        UpdateStaticTriggerableVolume();
        _touchingPlayers.Clear();
        foreach (var tank in tanks)
            _touchingPlayers.Add(tank.player);
        foreach (var player in _touchingPlayers)
            GiveBuff(player);
        // Backwards, because TakeBuff removes the entry at i, which must not make the loop skip
        // one.
        for (int i = _players.Count - 1; i >= 0; i--)
            if (!_touchingPlayers.Contains(_players[i]))
                TakeBuff(i);
    }

    /// <summary>None when the list is full, because the buff could not be taken away again.</summary>
    private void GiveBuff(TankPlayer.TankPlayerReference player)
    {
        if (_players.Full || _buffReferences.ContainsKey(player))
            return;
        _players.Add(player);
        _buffReferences[player] = player.tank.AddBuff(buff);
    }

    private void TakeBuff(int index)
    {
        var player = _players[index];
        _players.RemoveAt(index);
        if (_buffReferences.Remove(player, out var given))
            player.tank.RemoveBuff(given);
    }
}
