/*
 * Hosts a match and, for three kinds of tank in turn, spawns one for the same player and times its
 * input processing directly. No frames run between the measured steps, so the rest of the game
 * stays out of the result. Each tank is destroyed before the next is spawned.
 */
using System.Numerics;
using Engine;
using Game;
using Utilities.Networking;

namespace Bench;

/// <summary>Measures one simulation step of a tank. Reconciliation may replay up to 32 of them in a frame.</summary>
internal static class TankBench
{
    public static void Run()
    {
        App.Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        while (TankPlayer.playerCount == 0)
            Frame.Run(1 / 60.0);
        foreach (var name in (string[])["Tank_StandardShield", "Tank_StandardSpeed", "Tank_StandardHeal"])
            Measure(name);
        Scenes.Load("");
    }

    private static void Measure(string name)
    {
        var player = TankPlayer.GetPlayer(0);
        player.tankSettings = Game.Settings.Tank.sortedTanks[name];
        player.SpawnTank(player.position.X, player.position.Y, force: true);
        // Three seconds of frames let the spawn finish before the tank is looked up.
        for (int i = 0; i < 180; i++)
            Frame.Run(1 / 60.0);
        var tank = PlayerTank.GetTankForReference(player.tank.tankId)!;
        int step = 0;
        Measurement.PrintEach(
            $"step of {player.tankSettings.displayName}",
            1,
            () =>
            {
                // The angle grows by 0.01 a step, so the input changes constantly and repeats
                // after about 628 steps. Step 0 passes (0, 1) and (1, 0).
                var (sine, cosine) = MathF.SinCos(step++ * 0.01f);
                tank.ProcessTankInput(
                    new(new(sine, cosine), new(cosine, sine), Vector2.Zero, firing: true, 0.016f),
                    NetworkTime.now,
                    replay: true
                );
            }
        );
        // The huge damage is meant to end this tank, and a second of frames lets the game deal
        // with its death before the player gets another.
        tank.Damage(default, 100000, predicted: false);
        for (int i = 0; i < 60; i++)
            Frame.Run(1 / 60.0);
    }
}
