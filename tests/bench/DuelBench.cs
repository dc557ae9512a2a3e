/*
 * Plays the duels without a window, as fast as the frames can be computed, on a server with two
 * idle players whose tanks are steered by Fighter components. For each number of stars the match
 * is set up anew, and Fight adds every result to two square tables, one for seconds and one for
 * wins. Row a holds the view of tank a, and both tables hold sums until Print divides them by the
 * number of fights.
 */
using App;
using Engine;
using Game;
using Game.Settings;
using Utilities.Networking;
using Random = Engine.Random;

namespace Bench;

/// <summary>
/// Balancing: lets every tank fight every other one many times, and prints the win rates and the length of the fights.
/// </summary>
internal static class DuelBench
{
    private const int fights = 200;
    private const int framesPerSecond = 60;
    /// <summary>
    /// In seconds of game time; a fight that lasts this long counts as a draw.
    /// </summary>
    private const int longestFight = 90;
    /// <summary>
    /// Seconds that pass after the spawn before the clock of the fight starts.
    /// </summary>
    private const float arrival = 1.4f;

    private const int cogs = 2000; // charge any ability

    /// <summary>At one, three and five stars, which have different guns, with a charged ability.</summary>
    public static void Run()
    {
        foreach (int stars in (int[])[1, 3, 5])
        {
            Run(stars);
            // Clears the engine's state, which is why each round opens the content and loads the
            // scene again.
            Frame.Reset();
        }
    }

    private static void Run(int stars)
    {
        Console.WriteLine($"  {stars} stars");
        Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        Scenes.Load("Game");
        Frame.Run(0);
        Fighter[] fighters = [new SceneObject("Left").AddComponent<Fighter>(), new SceneObject("Right").AddComponent<Fighter>()];
        for (int i = 0; i < fighters.Length; i++)
        {
            App.IdlePlayers.Add();
            Frame.Run(0);
            fighters[i].player = TankPlayer.GetPlayer(i);
            fighters[i].player.CreateTeam(); // some abilities only help the team
            fighters[i].keepsLevel = true;
        }
        TankPlayerController.localPlayerController!.enabled = false; // otherwise it controls the first player

        var tanks = Tank.enabledTanks.OrderBy(static tank => tank.tier).ToList();
        var seconds = new double[tanks.Count, tanks.Count];
        var wins = new double[tanks.Count, tanks.Count];
        // Visits each pair once, so four tanks make six pairs. The diagonal stays zero, and Print
        // leaves it out.
        for (int a = 0; a < tanks.Count; a++)
        for (int b = a + 1; b < tanks.Count; b++)
        {
            for (int fight = 0; fight < fights; fight++)
                Fight(fighters, [tanks[a], tanks[b]], stars, ref seconds[a, b], ref wins[a, b]);
            seconds[b, a] = seconds[a, b];
            // A draw gives each side half a win, so the two always add up to the number of fights:
            // 130.5 wins leave 69.5 of 200.
            wins[b, a] = fights - wins[a, b];
        }
        Print(tanks, seconds, wins);
        Scenes.Load("");
    }

    /// <summary>Prints each tank's win rate against every other, and then that of each tier.</summary>
    private static void Print(List<Tank> tanks, double[,] seconds, double[,] wins)
    {
        var all = Enumerable.Range(0, tanks.Count).ToArray();
        Console.WriteLine($"  {"", -10}{string.Concat(tanks.Select(static tank => $"{tank.displayName, 9}"))}  own tier  seconds");
        foreach (int a in all)
        {
            // Average throws on an empty sequence, so the column for the own tier needs at least
            // two tanks in each tier.
            var others = all.Where(b => b != a).ToArray();
            Console.WriteLine(
                $"  {tanks[a].displayName, -10}{string.Concat(all.Select(b => b == a ? $"{"", 9}" : $"{wins[a, b] / fights, 9:P0}"))}"
                    + $"{others.Where(b => tanks[b].tier == tanks[a].tier).Average(b => wins[a, b]) / fights, 10:P0}{others.Average(b => seconds[a, b]) / fights, 9:0.0}"
            );
        }
        var tiers = all.GroupBy(a => tanks[a].tier).ToArray();
        // Takes each pair of tiers once, seen from the higher one. Every pairing of their tanks
        // has the same weight.
        foreach (var high in tiers)
        foreach (var low in tiers.Where(low => low.Key < high.Key))
            Console.WriteLine($"  {high.Key} beats {low.Key} in {high.Average(a => low.Average(b => wins[a, b])) / fights:P0}");
    }

    private static void Fight(Fighter[] fighters, Tank[] tanks, int stars, ref double seconds, ref double wins)
    {
        for (int i = 0; i < fighters.Length; i++)
        {
            fighters[i].player.tankSettings = tanks[i];
            // Puts the fighters at -7 and 7, facing off 14 units apart. The random offset makes
            // repeated fights differ.
            fighters[i].player.SpawnTank(i * 14 - 7, Random.Range(-2f, 2f), force: true);
            // A tank with one star gets no extra levels, one with five stars gets four.
            fighters[i].tank!.ForceLevelUp(stars - 1);
            fighters[i].tank!.GiveResources(cogs);
        }
        RunFrames(arrival);
        double start = Time.time;
        while (fighters[0].tank != null && fighters[1].tank != null && Time.time < start + longestFight)
            Frame.Run(1.0 / framesPerSecond);
        seconds += Time.time - start;
        // The left fighter is checked first: if both tanks are gone, the fight counts 0 for it. If
        // both still stand when time is up, it counts 0.5.
        wins +=
            fighters[0].tank == null ? 0
            : fighters[1].tank == null ? 1
            : 0.5;
        // Removes a survivor too, so that the next fight starts with two fresh tanks.
        foreach (var fighter in fighters)
            fighter.player.tank.SelfDestruct();
        RunFrames(0.1f);
    }

    private static void RunFrames(float seconds)
    {
        // A fraction of a frame counts as a whole one; 1.4 seconds make 84 frames and 0.1 seconds
        // make 6.
        for (int i = 0; i < seconds * framesPerSecond; i++)
            Frame.Run(1.0 / framesPerSecond);
    }
}
