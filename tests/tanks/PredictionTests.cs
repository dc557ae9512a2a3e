using System.Numerics;
using Game;

namespace Tests.OfTanks;

public class PredictionTests
{
    [Test]
    public void OwnersSeeTheirTankMoveInTheFrameOfTheInput()
    {
        using var match = new TankMatch(clients: 1, delay: 0.075);
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitX);
        var before = match.clients[0].Run(static () => Driver.tank!.localPosition.ToString());
        match.Advance(frames: 2);   // wheels and treads take a frame to turn
        Assert.That(match.clients[0].Run(static () => Driver.tank!.localPosition.ToString()), Is.Not.EqualTo(before));
    }

    /// <summary>150 ms round trip, 20 ms jitter, 2 % loss.</summary>
    [Test]
    public void OwnersAndServerComeToTheSamePlace()
    {
        using var match = new TankMatch(clients: 3, delay: 0.075, jitter: 0.02, loss: 0.02f);
        foreach (var client in match.clients) client.Run(static () => Driver.instance.roams = 10);
        match.Advance(seconds: 60);
        foreach (var client in match.clients) client.Run(static () => (Driver.instance.roams, Driver.instance.move) = (0, default));
        match.Advance(seconds: 2);

        for (int i = 0; i < 3; i++)
        {
            var (x, y) = match.server.Run(i + 1, static number => (TankMatch.GetTank(number).localPosition.X, TankMatch.GetTank(number).localPosition.Y));
            foreach (var client in match.clients)
                Assert.That(client.Run((i + 1, x, y), static there => Vector2.Distance(new(there.x, there.y), TankMatch.GetTank(there.Item1).localPosition)),
                    Is.LessThan(client == match.clients[i] ? 0.001 : 0.03));
            Assert.That(match.clients[i].Run(static () => TankPrediction.positionAdjustmentCount), Is.LessThanOrEqualTo(1));
        }
    }
}
