using System.Globalization;
using System.Text;

namespace Game;

/// <summary>
/// A game server's kill log: a table with a row for each player who destroyed another. Nothing starts it; a server that wants one
/// calls Initialize, now and then Write, and at its end both Write and Stop.
/// </summary>
public static class Analytics
{
    private const string analyticsFilePath = "/skirmora/log/";
    private const string headerText =
        "Destroyed User Id\tDestroyer User Id\tDestroyed Type\tDestroyer Type\tDestroyed Level\tDestroyer Level\tPlayers\n";
    private const int maxBufferLength = 1_000_000;

    /// <summary>Where the logs go. Replaced below the profile's folder when it cannot be made.</summary>
    internal static string folder { get; set; } = analyticsFilePath;

    private static string? _path;
    private static StringBuilder? _eventStringBuilder;
    private static bool _subscribed;

    public static void Initialize(string lobbyId)
    {
        if (!TryBegin(folder, lobbyId))
            TryBegin(Path.Join(StoredSettings.folder ?? Path.GetTempPath(), analyticsFilePath), lobbyId);
        _eventStringBuilder = new(capacity: 0, maxBufferLength);
        if (!_subscribed)
            PlayerTank.onTankDestroyedServer += OnTankDestroyedServer;
        _subscribed = true;
    }

    public static void Write()
    {
        if (_eventStringBuilder is not { Length: > 0 } rows || _path == null)
            return;
        try
        {
            File.AppendAllText(_path, rows.ToString());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Kill Log Not Written: " + exception.Message);
        }
        rows.Clear();
    }

    public static void Stop() => _eventStringBuilder = null;

    /// <summary>False when the folder or the file cannot be made.</summary>
    private static bool TryBegin(string logFolder, string lobbyId)
    {
        _path = Path.Join(logFolder, Path.GetFileName(lobbyId) + ".tsv");
        try
        {
            Directory.CreateDirectory(logFolder);
            File.WriteAllText(_path, headerText);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("No Kill Log In This Folder: " + exception.Message);
            return false;
        }
    }

    private static void OnTankDestroyedServer(PlayerTank tank, TankPlayer.TankPlayerReference destroyer)
    {
        var destroyed = tank.player;
        if (destroyed.tankSettings is not { } destroyedType || destroyer.tankSettings is not { } destroyerType)
            return;
        var destroyedId = destroyed.owner?.userId;
        var destroyerId = destroyer.owner?.userId;
        if (string.IsNullOrEmpty(destroyedId) || string.IsNullOrEmpty(destroyerId) || destroyer.tank.isNull)
            return;
        LogDestroyedTank(
            destroyedId,
            destroyerId,
            destroyedType.displayName,
            destroyerType.displayName,
            tank.level + 1,
            destroyer.tank.level + 1,
            TankPlayer.playerCount
        );
    }

    private static void LogDestroyedTank(
        string destroyedTankUserId,
        string tankDestroyerUserId,
        string destroyedTankType,
        string tankDestroyerType,
        int destroyedTankLevel,
        int tankDestroyerLevel,
        int players
    )
    {
        if (_eventStringBuilder is not { } rows)
            return;
        rows.Append(destroyedTankUserId).Append('\t').Append(tankDestroyerUserId).Append('\t');
        rows.Append(destroyedTankType).Append('\t').Append(tankDestroyerType).Append('\t');
        rows.Append(CultureInfo.InvariantCulture, $"{destroyedTankLevel}\t{tankDestroyerLevel}\t{players}\n");
        if (rows.Length > maxBufferLength / 2)
            Write();
    }
}
