/*
 * Checks that a client predicts its tank on a conveyor belt as the server moves it, over a poor
 * connection. Each test calls Open, which puts the only client's tank on the belt, then steers the
 * tank or turns the belt while time advances, and reads the correction figures on the client.
 */
using System.Numerics;
using Game;
using Tests.OfPlayers;
using Tests.OfTanks;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.Level;

/// <summary>150 ms round trip, 20 ms jitter, 2 % loss. The belt carries tanks up at 3 units a second.</summary>
public sealed class ConveyorBeltTests
{
    private static readonly string _belt = $$"""
        asset Area : Layer                    number={{Layers.area}}  meets=[LocalTank]
        asset LocalTank : Layer               number={{Layers.localTank}}
        template Belt                         layer={{Layers.area}}
          + BoxCollider                       size=(3, 12)  isTrigger=true
          + ConveyorBelt                      inactiveSpeed=3  activeSpeed=-3
        """;

    private static PlayerMatch Open()
    {
        // Two ways of 65 ms make 130 ms, and the 20 ms of jitter brings the round trip to 150.
        var match = new PlayerMatch(
            clients: 1,
            delay: 0.065,
            jitter: 0.02,
            loss: 0.02f,
            arena: "  Belt : Belt  position=(20, 0)\n",
            more: [("Objects.sheet", _belt)]
        );
        match.server.Run(static () =>
        {
            // The belt spans y from -6 to 6, so the tank starts one unit inside its lower end.
            GetPlayer(1).SpawnTank(20, -5, force: true);
        });
        match.Advance(seconds: 2);
        return match;
    }

    private static float GetHeight(PlayerMatch match) => match.clients[0].Run(static () => Driver.tank!.localPosition.Y);

    private static (int, float) GetCorrections(PlayerMatch match) =>
        match.clients[0].Run(static () => (TankPrediction.positionAdjustmentCount, TankPrediction.largestPositionAdjustment));

    [Test]
    public void NoCorrectionIsSeenOnABeltNorAtItsEnds()
    {
        using var match = Open();
        match.Advance(seconds: 4);
        // At 3 units a second the way from -5 takes about 4 s, which Open's 2 s and these 4 s
        // cover.
        Assert.That(GetHeight(match), Is.EqualTo(6.85).Within(0.1), "carried to the end");
        for (int i = 0; i < 4; i++)
        {
            match.clients[0].Run(i % 2 == 0, static down => Driver.instance.move = down ? -Vector2.UnitY : Vector2.UnitY);
            match.Advance(seconds: 8);
        }
        Assert.That(GetCorrections(match), Is.EqualTo((0, 0f)));
    }

    [Test]
    public void ABeltThatTurnsRoundShiftsItsTankByOneFrameAtMost()
    {
        using var match = Open();
        // Each phase lasts a second, about 3 units of travel, so the tank swings to and fro
        // without leaving the belt.
        for (int i = 0; i < 10; i++)
        {
            match.server.Run(
                i % 2 == 0,
                static on =>
                {
                    var belts = new List<ConveyorBelt>();
                    Scenes.FindAll(belts);
                    _ = on ? belts[0].Activate(default) : belts[0].Deactivate(default);
                }
            );
            match.Advance(seconds: 1);
        }
        var (count, largest) = GetCorrections(match);
        Assert.That(count, Is.LessThan(50), "only while a belt turns round: 0 to 29 times, depending on the frame in which it does");
        // Turning from 3 to -3 changes the speed by 6, which over 0.021 s makes 0.126 units.
        Assert.That(largest, Is.LessThan(6 * 0.021f));
    }
}
