/*
 * Loads a map as a server, connects 80 simulated clients to it and reports frame times, traffic
 * and garbage. Run adds probe components that stamp the phases of a frame into the current
 * Figures, and the Drivers component, which spawns missing tanks and feeds inputs to the others.
 * NetworkBench.RunFrames paces the frames and is called twice: once to warm up, with Figures that
 * are thrown away, and once for the figures printed.
 */
using System.Numerics;
using BackendPlatform.Server;
using Engine;
using Game;
using Utilities.Networking;
using Component = Engine.Component;
using Random = Engine.Random;

namespace Bench;

/// <summary>
/// A dedicated server in real time: 80 players in 20 teams, whose tanks circle in eight crowds, fire without a pause, level up and use
/// their abilities.
/// </summary>
internal static class MatchBench
{
    private const int players = 80;
    private const int emptyFrames = 300; // in which the server fills its pools
    private const int warmUpSeconds = 25;
    private const int seconds = 10; // enough to fill the tanks' state histories

    public static void Run()
    {
        App.Play.OpenContent();
        BackendServerAPI.answerer = new Tests.AcceptAllBackend();
        // Port 0 lets the system choose a free one, which the clients then get from localPort.
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        Scenes.Load("Map_02");
        Frame.Run(0);
        Redzone.Deactivate();
        for (int i = 0; i < emptyFrames; i++)
            Frame.Run(1 / 30.0);
        var probes = new SceneObject("Probes");
        probes.AddComponent<NetworkBench.PollEnd>();
        probes.AddComponent<NetworkBench.SendPassBegin>();
        probes.AddComponent<NetworkBench.SendPassEnd>();
        probes.AddComponent<Drivers>();
        var clients = new BenchClients(players, NetworkTransportManager.instance.localPort, "tanks");
        NetworkBench.RunFrames(warmUpSeconds, new NetworkBench.Figures());

        var figures = new NetworkBench.Figures();
        // Both counters only grow, so the readings taken here are subtracted after the run. The
        // clients' own allocations are left out: with totals of 900 and 1500 and clients at 100
        // and 300, the result is 1200 - 800 = 400.
        long bytes = clients.receivedBytes,
            garbage = GC.GetTotalAllocatedBytes() - clients.garbage;
        NetworkBench.RunFrames(seconds, figures);
        garbage = GC.GetTotalAllocatedBytes() - clients.garbage - garbage;
        bytes = clients.receivedBytes - bytes;
        figures.Print();
        Console.WriteLine($"  {"to each client", -44}{bytes * 8.0 / players / seconds / 1000, 8:F1} kbit/s");
        Console.WriteLine($"  {"garbage a frame, all threads", -44}{garbage / seconds / 30.0, 8:F0} bytes");
        clients.Stop();
        Scenes.Load("");
    }

    /// <summary>Gives every player a tank, and two inputs a frame, as from a client with twice the server's frame rate.</summary>
    [CallOrder(update: -80)]
    public sealed class Drivers : Component
    {
        private const int inputsInFrame = 2;
        private const int crowds = 8;
        private const int cogsPerSecond = 10;
        private const float crowdRadius = 8;

        private double _nextCogs;

        private readonly BitWriter _writer = new(16);
        private readonly BitReader _reader = new(16);

        /// <summary>
        /// Order -80 puts this ahead of PollEnd at -79, so handling the inputs counts as taking
        /// what arrived.
        /// </summary>
        protected internal override void OnUpdate()
        {
            bool givesCogs = Time.time >= _nextCogs;
            if (givesCogs)
                _nextCogs = Time.time + 1;
            for (var i = 0; i < TankPlayer.playerCount; i++)
            {
                var player = TankPlayer.GetPlayer(i);
                if (PlayerTank.GetTankForReference(player.tank.tankId) is { } tank)
                {
                    // A unit vector that turns once in 2π seconds, shifted by one radian from
                    // player to player.
                    var way = new Vector2(MathF.Sin((float)Time.time + i), MathF.Cos((float)Time.time + i));
                    // Each input carries half of the frame's time, so both together move the tank
                    // for one frame.
                    for (var input = 0; input < inputsInFrame; input++)
                        Hand(tank, new(way, way, default, firing: true, Time.deltaTime / inputsInFrame));
                    if (givesCogs)
                        tank.GiveResources(cogsPerSecond);
                    tank.LevelUp();
                    tank.UseAbility();
                }
                else
                {
                    player.tankSettings ??= Game.Settings.Tank.sortedTanks.Values.ElementAt(i % Game.Settings.Tank.sortedTanks.Count);
                    // Eight crowd centres lie on an ellipse: player 10 is in crowd 2, at a quarter
                    // turn, so near (0, 40), give or take 8 on each axis.
                    var (sine, cosine) = MathF.SinCos(i % crowds * MathF.Tau / crowds);
                    player.SpawnTank(55 * cosine + GetOffset(), 40 * sine + GetOffset(), force: true);
                }
            }
        }

        private static float GetOffset() => Random.Range(-crowdRadius, crowdRadius);

        /// <summary>Passes the input on as a client's message. Inputs are its first kind of request; zeros mean none follows.</summary>
        private void Hand(PlayerTank tank, CompressedInput input)
        {
            // The reader gets the whole buffer, so bits left over from the input before could pass
            // for a further request.
            Array.Clear(_writer.buffer);
            _writer.Clear();
            _writer.Write(true);
            input.Write(_writer);
            _reader.SetBuffer(_writer.buffer, _writer.buffer.Length);
            tank.id.DeserializeNetworkMessages(_reader, tank.id.owner!, NetworkDeliveryType.ReliableSequenced, messageDelay: 0);
            tank.id.ReplayMessages();
        }
    }
}
