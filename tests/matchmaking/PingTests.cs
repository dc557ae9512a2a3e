using Tests.OfNetwork;

namespace Tests.OfMatchmaking;

public class PingTests
{
    [TestCase("127.0.0.1", 0.04, 80)]
    [TestCase("127.0.0.1", 0.4, -1, Description = "too late")]
    [TestCase("localhost", 0, -1, Description = "no numeric address")]
    [TestCase("", 0, -1)]
    public void ADedicatedServerAnswersAPingWithoutAConnection(string address, double delay, int milliseconds)
    {
        using var match = new NetworkMatch(clients: 1, delay: delay);
        match.Advance(seconds: 1);
        var client = match.clients[0];
        client.Run(
            (address, match.relay.port),
            static server =>
            {
                var series = new PingSeries(server.address, server.port, timeout: 0.6f);
                RoutineHelper.StartRoutineOnInstance(series.Run(count: 3));
                _series = series;
            }
        );
        match.Advance(seconds: 2.5);
        Assert.That(
            client.Run(static () => _series!.best),
            milliseconds < 0 ? Is.EqualTo(-1) : Is.InRange(milliseconds, milliseconds + 60)
        );
        Assert.That(match.server.Run(static () => NetworkTransportManager.instance.netPeerCount), Is.LessThanOrEqualTo(1));
    }

    private static PingSeries? _series;
}
