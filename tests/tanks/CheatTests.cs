using System.Numerics;
using System.Reflection;
using Game;
using Game.TankComponents;
using static Tests.OfPlayers.PlayerMatch;
using static Tests.OfTanks.TankMatch;

namespace Tests.OfTanks;

/// <summary>Two players do the same things, but the first one has a modified client.</summary>
public class CheatTests
{
    private const int cheat = 1;
    private const int twin = 2;
    private const float seconds = 8;

    private static readonly int[] _shots = new int[3];

    [TestCase("")]
    [TestCase("clock runs three times as fast")]
    [TestCase("every input counts five times")]
    [TestCase("pings are answered late")]
    [TestCase("comes back at once, five times")]
    [TestCase("comes back outside of the world")]
    [TestCase("drives the other's tank")]
    [TestCase("drives all that is or was there")]
    [TestCase("names whatever there may be")]
    public void AModifiedClientGainsNoAdvantage(string trick)
    {
        using var match = new GunMatch(clients: 2, delay: 0.05);
        match
            .tanks.clients[0]
            .Run(
                trick,
                static trick =>
                {
                    new SceneObject("Trick").AddComponent<Trick>().name = trick;
                }
            );
        if (trick.StartsWith("pings"))
            match.tanks.server.Run(static () => GetPlayer(cheat).id.owner!.OnPingAnswered(roundTrip: 5000, difference: 0));
        match.tanks.Destroy(cheat, killer: 0);
        match.tanks.Destroy(twin, killer: 0);
        match.tanks.Advance(seconds: 29.9);
        Assert.That(
            match.tanks.server.Run(static () => GetPlayer(cheat).canBeSpectated || GetPlayer(twin).canBeSpectated),
            Is.False,
            "too early"
        );

        match.tanks.Advance(seconds: 1);
        foreach (var client in match.tanks.clients)
            client.Run(static () =>
            {
                localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y);
            });
        match.tanks.Advance(seconds: 2);
        match.tanks.server.Run(static () => Begin());
        foreach (var client in match.tanks.clients)
            client.Run(static () =>
                (Driver.instance.move, Driver.instance.aim, Driver.instance.fires) = (Vector2.UnitX, Vector2.UnitY, true)
            );
        match.tanks.Advance(seconds);

        var (tanks, way, twinsWay, shots, twinsShots) = match.tanks.server.Run(static () =>
            (CountTanks(), GetTank(cheat).localPosition.X, GetTank(twin).localPosition.X, _shots[cheat], _shots[twin])
        );
        Assert.That((tanks, twinsShots), Is.EqualTo((2, 16)));
        Assert.That(twinsWay, Is.EqualTo(46).Within(0.2));
        // The only gain is what the server grants for network delays.
        Assert.That(way, Is.InRange(twinsWay - 0.5, twinsWay * 1.05 + 1.1 * 6));
        Assert.That(shots, Is.InRange(twinsShots, twinsShots + 3));
        Assert.That(match.tanks.server.Run(static () => CountShotsInTheAir(cheat)), Is.GreaterThan(0), "they can be dodged");
    }

    /// <summary>Runs on the server: both start from the same line, far from walls and out of each other's range.</summary>
    private static void Begin()
    {
        foreach (int player in new[] { cheat, twin })
        {
            Assert.That(GetTank(player).localPosition.Length() < 70, "near one of the spawn points");
            GetTank(player).transform.position = new(0, 100 + player * 20, 0);
            _shots[player] = 0;
            GetTank(player).onFired += () => _shots[player]++;
        }
    }

    private static int CountTanks()
    {
        var tanks = new List<PlayerTank>();
        Scenes.FindAll(tanks);
        return tanks.Count;
    }

    private static int CountShotsInTheAir(int player) =>
        GunMatch.GetShots().Count(shot => shot.isActive && shot.player == GetPlayer(player));

    /// <summary>The cheats of the modified client, run in every frame.</summary>
    [CallOrder(update: -95, late: 49)]
    private sealed class Trick : Component
    {
        private const int framesBetweenRequests = 10; // with more of them, the server would drop the client
        private const int firstShot = 12; // the first index after spawn points, teams, players and the tanks of two lives

        private static readonly FieldInfo _inputs = typeof(PlayerTank).GetField(
            "_updateInputMessageHandler",
            BindingFlags.NonPublic | BindingFlags.Instance
        )!;

        private NetworkWorldId? _stolen;
        private int _number;

        protected internal override void OnUpdate()
        {
            if (_stolen != null)
                _stolen.owner = null; // otherwise its messages would be misread
            var player = localPlayer;
            bool mayRequest = Time.frame % framesBetweenRequests == 0;
            switch (name)
            {
                case "clock runs three times as fast":
                    Time.scale = 3;
                    break;
                case "every input counts five times" when Driver.tank is { } tank:
                    for (int i = 0; i < 4; i++)
                        GetInputs(tank).QueueMessage().input = new(Vector2.UnitX, Vector2.UnitY, default, firing: true, 0.02f);
                    break;
                case "comes back at once, five times" when mayRequest:
                    player.RefreshUserData(); // so that the server has to ask the backend before it spawns
                    for (int i = 0; i < 5; i++)
                        player.SpawnTank(player.position.X, player.position.Y, force: true);
                    break;
                case "comes back outside of the world" when mayRequest:
                    player.SpawnTank(float.NaN, 0, force: true);
                    player.SpawnTank(float.PositiveInfinity, 1e30f, force: true);
                    break;
                case "drives all that is or was there" when mayRequest && Driver.tank is { } own:
                    for (int index = 0; index < firstShot; index++)
                        if (index != own.id.index && index != player.id.index)
                            SendStep(index);
                    break;
                case "names whatever there may be" when mayRequest:
                    int number = _number++ % NetworkWorld.maxDynamicObjects;
                    player.JoinTeam(new(number));
                    player.StartViewingTeam(new(number));
                    player.SpectatePlayer(new(number));
                    break;
            }
        }

        /// <summary>Sends a long step to the left for any object index.</summary>
        private static void SendStep(int index)
        {
            var writer = new BitWriter(16);
            foreach (
                var (bits, value) in ((int, int)[])[(3, 1), (32, 0), (12, index + 1), (1, 1), (1, 1), (9, 383), (2, 0), (10, 127), (3, 0)]
            )
                writer.Write((uint)value, bits);
            NetworkTransportManager.instance.clientConnection!.peer.Send(
                writer.buffer,
                0,
                writer.byteCount,
                LiteNetLib.DeliveryMethod.ReliableOrdered
            );
        }

        private static NetworkWorldIdMessageHandlerDelayed<UpdateInputMessage> GetInputs(PlayerTank tank) =>
            (NetworkWorldIdMessageHandlerDelayed<UpdateInputMessage>)_inputs.GetValue(tank)!;

        protected internal override void OnLateUpdate()
        {
            if (name != "drives the other's tank" || GetPlayers().FirstOrDefault(static player => !player.id.localOwner) is not { } other)
                return;
            if (PlayerTank.GetTankForReference(other.tank.tankId) is not { } tank)
                return;
            _stolen = tank.id;
            _stolen.owner = NetworkTransportManager.instance.clientConnection;
            GetInputs(tank).QueueMessage().input = new(-Vector2.UnitX, default, default, firing: false, 0.02f);
        }
    }
}
