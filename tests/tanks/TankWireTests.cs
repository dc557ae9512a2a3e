using System.Numerics;
using BackendPlatform;
using Game;
using Tests.OfNetwork;
using static Tests.OfNetwork.WireClient;

namespace Tests.OfTanks;

/// <summary>Checks the messages bit by bit against values computed by hand.</summary>
public class TankWireTests
{
    private const int added = 1;
    private const int reliable = 3;
    private const int removed = 4;
    private const int unreliable = 5;
    private const string extras = """
        asset Haste : TankBuff
        asset Smile : EmojiSettings
        """;

    /// <summary>Al looks at the centre of the arena, in a grid cell centred at (4, 4), and sees 28 units each way.</summary>
    [Test]
    public void ARemoteTanksMessagesHaveExactlyTheseBits()
    {
        const int playerNumber = 7,
            tankNumber = 9;
        using var match = new GunMatch(clients: 0, more: extras);
        using var client = new WireClient(match.tanks, "A1 Al");
        match.tanks.server.Run(static () =>
        {
            while (TankMatch.GetPlayer("Al").position.X != 0)
                TankMatch.GetPlayer("Al").SpectateRandomSpawnPoint();
            TankPlayer.CreateLocalPlayer();
            GiveTank("Player", x: 500);
        });
        client.Advance(frames: 10);
        match.tanks.server.Run(static () =>
        {
            var tank = TankMatch.GetTank("Player");
            tank.transform.position = new(8, 0, 0);
            tank.transform.localEuler = new(0, 0, 90);
            tank.GiveOvershield(default, 5);
            tank.invisible = true;
        });
        client.Forget();
        client.Advance(frames: 2);
        client.Next(added);
        client.Expect(
            "a tank of the fifth template, its team and its player",
            (32, anything),
            (12, 3),
            (3, 0),
            (1, 0),
            (12, tankNumber),
            (3, 4),
            (3, 4),
            (1, 0),
            (12, anything),
            (3, 6),
            (1, 0),
            (12, playerNumber)
        );
        client.ExpectCheck();
        client.Expect(
            "whose, the last of eight models, upgrades, resources, level, no ability",
            (12, playerNumber),
            (4, 8),
            (1, 0),
            (16, 0),
            (1, 0),
            (1, 0)
        );
        client.Expect("4 to the right, 4 down, a quarter turned", (1, 0), (11, 292), (1, 1), (11, 292), (9, 128));
        client.Expect("health, shield, overshield, no buffs", (10, 100), (8, 10), (8, 5), (6, 0));
        client.Expect("aim, seed", (9, 0), (8, anything));
        client.Expect("0.22 of 1.3 seconds in its capsule, invisible", (1, 1), (7, 21), (1, 1));
        client.ExpectCheck();

        client.Advance(frames: 80);
        match.tanks.server.Run(static () =>
        {
            var tank = TankMatch.GetTank("Player");
            tank.Damage(new(TankMatch.GetPlayer("Al")), 20, predicted: true);
            tank.AddBuff(Resources.Load<TankBuff>("Haste")!);
            tank.invisible = false;
            tank.UseEmoji(EmojiSettings.emojiSettings[0]);
        });
        client.Forget();
        client.Advance(frames: 2);
        client.Next(reliable);
        client.Expect(
            "of twelve kinds of messages the first",
            (32, anything),
            (12, 1),
            (12, tankNumber),
            (1, 1),
            (6, 0),
            (1, 0),
            (1, 0),
            (1, 0)
        );
        client.Expect(
            "the receiver hit its health, shield and overshield, and has shown it",
            (1, 1),
            (1, 1),
            (1, 1),
            (10, 95),
            (1, 0),
            (1, 1),
            (1, 1),
            (1, 1),
            (8, 0),
            (1, 0),
            (1, 1),
            (1, 1),
            (1, 1),
            (8, 0),
            (1, 0)
        );
        client.Expect("visible, an emoji", (1, 1), (1, 0), (1, 0), (1, 1), (2, 1), (1, 0), (5, 0));
        client.ExpectCheck();

        match.tanks.server.Run(static () =>
        {
            TankMatch.GetTank("Player").AddAimInput(Vector2.UnitX);
            TankMatch.GetTank("Player").SetFiringInput(true);
        });
        client.Forget();
        client.Advance(frames: 3);
        client.Next(unreliable);
        client.Expect(
            "it aims to the right",
            (4, anything),
            (32, anything),
            (12, 1),
            (12, tankNumber),
            (1, 1),
            (1, 0),
            (11, 292),
            (1, 1),
            (11, 292),
            (9, 128),
            (9, 383),
            (1, 0),
            (1, 0)
        );
        client.ExpectEnd();
        client.Next(unreliable);
        client.Expect(
            "its weapon fires from its first muzzle",
            (4, anything),
            (32, anything),
            (12, 1),
            (12, tankNumber),
            (1, 0),
            (1, 1),
            (1, 0),
            (2, 0),
            (1, 0)
        );
        client.ExpectEnd();

        match.tanks.server.Run(static () => TankMatch.GetTank("Player").Damage(new(TankMatch.GetPlayer("Al")), 1000, predicted: true));
        client.Advance(frames: 2);
        client.Next(removed);
        client.Expect("destroyed by the receiver", (32, anything), (12, 3), (12, tankNumber), (1, 1), (1, 1));
    }

    [Test]
    public void AnOwnersMessagesHaveExactlyTheseBits()
    {
        const int tankNumber = 7;
        using var match = new GunMatch(clients: 0);
        using var client = new WireClient(match.tanks, "A1 Al");
        match.tanks.server.Run(static () => GiveTank("Al", x: 0));
        client.Advance(frames: 80);
        client.Forget();
        client.Send(
            (3, 1),
            (32, 0),
            (12, tankNumber),
            (1, 1),
            (1, 1),
            (9, 128),
            (1, 1),
            (9, 256),
            (1, 1),
            (10, 20),
            (1, 0),
            (1, 0),
            (1, 0)
        );
        client.Advance(frames: 4);
        client.Next(reliable);
        client.Expect(
            "of fifteen kinds of messages the eighth: the weapon begins to fire",
            (32, anything),
            (12, 1),
            (12, tankNumber),
            (7, 0),
            (1, 1),
            (2, 1),
            (8, 0),
            (16, 0),
            (16, 0),
            (16, 0),
            (2, 0),
            (1, 0),
            (1, 0)
        );
        var (x, y, rotation, velocityX, velocityY) = match.tanks.server.Run(static () =>
        {
            var tank = TankMatch.GetTank("Al");
            return (tank.localPosition.X, tank.localPosition.Y, tank.transform.euler.Z, tank.velocity.X, tank.velocity.Y);
        });
        Assert.That(x, Is.GreaterThan(0));
        client.Expect(
            "where that brought the tank",
            (2, 0),
            (1, 1),
            (32, GetBits(x)),
            (32, GetBits(y)),
            (32, GetBits(rotation)),
            (32, GetBits(velocityX)),
            (32, GetBits(velocityY)),
            (1, 0),
            (4, 0)
        );
        client.ExpectCheck();
    }

    /// <summary>Sends five steps of an eighth of a second in each frame, for a second.</summary>
    [Test]
    public void AModifiedClientCannotDriveFasterWithLongSteps()
    {
        const int tankNumber = 7;
        using var match = new GunMatch(clients: 0);
        using var client = new WireClient(match.tanks, "A1 Al");
        match.tanks.server.Run(static () => GiveTank("Al", x: 30));
        client.Advance(frames: 80);
        (int, int)[] step = [(1, 1), (9, 128), (1, 0), (1, 0), (10, 127)],
            another = [(1, 1)],
            none = [(1, 0)];
        for (int frame = 0; frame < 50; frame++)
        {
            client.Send([
                (3, 1),
                (32, 0),
                (12, tankNumber),
                (1, 1),
                .. step,
                .. another,
                .. step,
                .. another,
                .. step,
                .. another,
                .. step,
                .. another,
                .. step,
                .. none,
                .. none,
                .. none,
            ]);
            client.Advance(frames: 1);
        }
        Assert.That(match.tanks.server.Run(static () => TankMatch.GetTank("Al").localPosition.X), Is.InRange(36, 30 + 6 * 2.2));
    }

    private static int GetBits(float value) => BitConverter.SingleToInt32Bits(value);

    private static void GiveTank(string player, float x)
    {
        TankMatch.backend.inventories["A1"] = [new InventoryItem { itemId = "Tank_Twin", remainingUses = 1 }];
        TankMatch.GetPlayer(player).tankSettings = Game.Settings.Tank.sortedTanks["Tank_Twin"];
        TankMatch.GetPlayer(player).SpawnTank(x, 0, force: true);
    }
}
