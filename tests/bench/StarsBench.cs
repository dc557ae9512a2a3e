using App;
using Engine;
using Game;
using Utilities.Networking;
using Random = Engine.Random;

namespace Bench;

/// <summary>
/// Balancing: how long a lone player needs from landing to the second star, by heaps of cogs alone. It is a lower
/// bound: this player knows where all heaps are, and never misses.
/// </summary>
internal static class StarsBench
{
    private const int matches = 25; // each begins at a random control point
    private const int framesPerSecond = 60;
    private const int longestSearch = 180;

    public static void Run()
    {
        Play.OpenContent();
        double[] times = [.. Enumerable.Range(1, matches).Select(PlayMatch).Order()];
        Console.WriteLine(
            $"  {times[matches / 2]:0} s to the second star, {times[matches / 10]:0} to {times[^(matches / 10 + 1)]:0} in four of five matches"
        );
    }

    private static double PlayMatch(int seed)
    {
        Random.state = (ulong)seed;
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        Scenes.Load("Map_02");
        Frame.Run(0);
        var player = IdlePlayers.Add();
        Frame.Run(1);
        TankPlayerController.localPlayerController!.enabled = false; // it would add the mouse's input
        player.tankSettings = Game.Settings.Tank.sortedTanks["Tank_StandardShield"];
        var points = new List<SpawnPoint>();
        Scenes.FindAll(points);
        points.RemoveAll(static point => !Redzone.ContainsSpawnPoint(point));
        var place = points[Random.Range(0, points.Count)].transform.position;
        player.SpawnTank(place.X, place.Y, force: true);
        var tank = PlayerTank.GetTankForReference(player.tank.tankId)!;
        new SceneObject("Gatherer").AddComponent<Gatherer>().tank = tank;
        double start = Time.time;
        while (!tank.canLevelUp && Time.time < start + longestSearch)
            Frame.Run(1.0 / framesPerSecond);
        double time = Time.time - start;
        Scenes.Load("");
        Frame.Run(0);
        return time;
    }
}
