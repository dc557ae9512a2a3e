/*
 * Collects figures about players on a server and writes them to the backend as title events.
 * Static game events drive the records: a player's arrival creates one, destroyed tanks change its
 * counters, and the player's removal takes it out and reports it. The update loop adds two timed
 * jobs, a connection sample for each recorded player and a population report. The records in
 * _organizedStats connect these paths, and a lookup that finds no record skips the counting.
 */
using System.Globalization;
using BackendPlatform.Server;

namespace Game;

/// <summary>Reports a dedicated server to the backend: its population, who left and how they fared, and who destroyed whom.</summary>
public sealed partial class ServerAnalytics : Component
{
    private const string tankDestroyedEventName = "Tank_Destroyed";
    private const string serverPopulationEventName = "Server_Population";
    private const string playerLeftEventName = "Player_Left";
    private const float networkCaptureInterval = 1;
    private const float populationCaptureInterval = 300;

    /// <summary>By the index of the player's object.</summary>
    private readonly Dictionary<int, PlayerStats> _organizedStats = [];
    /// <summary>
    /// Both times start at 0, so the first captures come as soon as the clock has passed 0 instead
    /// of after a full interval.
    /// </summary>
    private double _nextNetworkCaptureTime;
    private double _nextPopulationCaptureTime;

    protected override void OnCreate()
    {
        // These events are static and would keep this component reachable and called after its
        // removal, so each subscription needs its counterpart in OnRemove.
        TankPlayer.onPlayerAdded += OnPlayerAdded;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
        PlayerTank.onTankDestroyedServer += OnTankDestroyedServer;
    }

    protected override void OnStart()
    {
        // Switches the object off unless this is a dedicated server. The subscriptions from
        // OnCreate last until OnRemove regardless, which is why the handlers test the network
        // state themselves.
        if (NetworkTransportManager.state != NetworkTransportManagerState.Server)
            sceneObject.SetActive(false);
    }

    protected override void OnRemove()
    {
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
        PlayerTank.onTankDestroyedServer -= OnTankDestroyedServer;
    }

    protected override void OnUpdate()
    {
        if (_nextPopulationCaptureTime < Time.time)
            CapturePopulation();
        if (_nextNetworkCaptureTime <= Time.time)
            CaptureNetwork();
    }

    private void CapturePopulation()
    {
        // Counted from now rather than from the time that was due, so a long frame delays the next
        // report and does not cause several in a row.
        _nextPopulationCaptureTime = Time.time + populationCaptureInterval;
        BackendServerAPI.WriteTitleEvent(
            serverPopulationEventName,
            new()
            {
                ["Players"] = TankPlayer.playerCount,
                ["Name"] = ServerSettingsData.ServerHostName,
                ["Region"] = ServerSettingsData.ServerHostRegion ?? "",
            }
        );
    }

    private void CaptureNetwork()
    {
        _nextNetworkCaptureTime = Time.time + networkCaptureInterval;
        for (int i = 0; i < TankPlayer.playerCount; i++)
        {
            var player = TankPlayer.GetPlayer(i);
            // A player without a connection gets no samples, and the average ping then stays at
            // -1.
            if (player.id.owner is { } connection && _organizedStats.TryGetValue(player.id.index, out var stats))
                stats.AddSample(connection);
        }
    }

    private void OnPlayerAdded(TankPlayer player)
    {
        // Assigning through the indexer replaces a record left under the same index, where Add
        // would throw, so a player never inherits another's counts.
        if (NetworkTransportManager.isServer)
            _organizedStats[player.id.index] = new();
    }

    private void OnPlayerRemoved(TankPlayer player)
    {
        // Remove hands over the record and deletes it in one step, so a repeated removal finds
        // nothing and sends no second event.
        if (!NetworkTransportManager.isServer || !_organizedStats.Remove(player.id.index, out var stats))
            return;
        BackendServerAPI.WriteTitleEvent(
            playerLeftEventName,
            new()
            {
                ["User_Id"] = player.userId ?? "",
                ["Kills"] = stats.kills,
                ["Deaths"] = stats.deaths,
                ["Suicides"] = stats.suicides,
                ["Playtime"] = (float)(Time.time - stats.startTime),
                ["Average_Ping"] = stats.averagePing,
                ["Max_Ping"] = stats.maxPing,
                ["Packets_Lost"] = stats.totalPacketLoss,
                ["Packet_Loss_Percentage"] = stats.packetLossPercentage,
            }
        );
    }

    /// <summary>Only what players with a connection do to each other counts; hazards and computer players do not.</summary>
    private void OnTankDestroyedServer(PlayerTank tank, TankPlayer.TankPlayerReference destroyer)
    {
        if (NetworkTransportManager.state == NetworkTransportManagerState.Host)
            return;
        // Ends here for a destruction without a complete destroyer; past this point its settings,
        // tank and connection can be used for the event.
        if (destroyer.tankSettings == null || destroyer.tank.isNullReference || destroyer.owner is not { } destroyerConnection)
            return;
        var victim = tank.player;
        // Decides between two outcomes. A suicide adds only to the suicides and sends no
        // destruction event; otherwise the destroyer gains a kill and the victim a death.
        bool isSuicide = victim == destroyer;
        if (!isSuicide && _organizedStats.TryGetValue(destroyer.playerId, out var destroyerStats))
        {
            destroyerStats.kills++;
            destroyerStats.killsThisLife++;
        }
        if (victim.owner is not { } victimConnection)
            return;
        if (!isSuicide)
            BackendServerAPI.WriteTitleEvent(
                tankDestroyedEventName,
                new()
                {
                    ["Destroyed_Tank"] = Describe(victimConnection, tank.settings, new(tank)),
                    ["Tank_Destroyer"] = Describe(destroyerConnection, destroyer.tankSettings, destroyer.tank),
                }
            );
        // Checked only after the event is sent, because the event describes the tanks and needs no
        // record.
        if (!_organizedStats.TryGetValue(victim.playerId, out var victimStats))
            return;
        if (isSuicide)
            victimStats.suicides++;
        else
            victimStats.deaths++;
        LogDestroyedPlayerScore(victimStats, victimConnection.userId);
    }

    /// <summary>Does nothing: a score for each life could be reported here.</summary>
    private static void LogDestroyedPlayerScore(PlayerStats stats, string? userId) { }

    private static Dictionary<string, object> Describe(
        NetworkTransportConnection owner,
        Settings.Tank? settings,
        PlayerTank.PlayerTankReference tank
    )
    {
        // A tank without a transform is reported at the default position. The invariant culture
        // keeps the decimal point on every machine: 12.34, 0 and -5.06 become "(12.3, 0.0, -5.1)".
        var position = tank.transform?.position ?? default;
        return new()
        {
            ["User_Id"] = owner.userId ?? "",
            ["Tank_Type"] = settings.OrNull()?.name ?? "",
            ["Upgrade_Level"] = tank.upgradeLevel,
            ["Star_Level"] = tank.level,
            ["Position"] = string.Create(CultureInfo.InvariantCulture, $"({position.X:F1}, {position.Y:F1}, {position.Z:F1})"),
        };
    }
}
