using System.Globalization;
using BackendPlatform.Server;

namespace Game;

/// <summary>
/// Ends a dedicated server once a day: shortly before the hour it takes no more players, at the hour it leaves the list, and when the
/// last player has left it ends.
/// </summary>
public sealed class ServerShutdown : NetworkWorldAlwaysVisibleBehaviour
{
    /// <summary>Seconds before the hour at which no more players come.</summary>
    public float deregisterBuffer;

    /// <summary>UTC; the maximum date without a daily restart.</summary>
    public DateTime shutdownTime { get; set; } = DateTime.MaxValue;
    public TimeSpan timeUntilShutdown => shutdownTime - UtcClock.now;

    private bool _closedServer;
    private bool _shutDownServer;

    private bool schedulesShutdown => localAuthority && NetworkTransportManager.state == NetworkTransportManagerState.Server;

    protected override void OnStart()
    {
        if (schedulesShutdown && ServerSettingsData.ServerRestartTimeUTC is { } hour)
            shutdownTime = GetNextTime(UtcClock.now, int.Parse(hour, CultureInfo.InvariantCulture));
    }

    /// <summary>Today at that hour, or tomorrow when it has passed.</summary>
    internal static DateTime GetNextTime(DateTime now, int hour)
    {
        var time = now.Date.AddHours(hour);
        return time < now ? time.AddDays(1) : time;
    }

    protected override void OnUpdate()
    {
        if (!schedulesShutdown)
            return;
        double secondsLeft = timeUntilShutdown.TotalSeconds;
        if (secondsLeft < deregisterBuffer && !_closedServer)
        {
            _closedServer = true;
            BackendServerAPI.SetGameServerInstanceState(closed: true);
        }
        if (secondsLeft <= 0 && !_shutDownServer)
        {
            _shutDownServer = true;
            BackendServerAPI.DeregisterServer();
        }
        if (_shutDownServer && NetworkTransportManager.instance.serverConnections.Count == 0)
            Device.Quit();
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }
}
