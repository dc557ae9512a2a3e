/*
 * Builds an ArenaBake from each loaded recipe in turn, printing its faults to standard error and
 * its counts and time to standard output.
 */
using System.Diagnostics;
using System.Reflection;
using Engine;
using Game;

namespace App;

/// <summary>Makes the scenes of all arenas from their recipes.</summary>
public static class Bake
{
    public static int Run(string[] arguments)
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        foreach (var recipe in Resources.LoadAll<ArenaRecipe>())
        {
            var watch = Stopwatch.StartNew();
            var bake = new ArenaBake(recipe);
            foreach (var fault in bake.faults) Console.Error.WriteLine($"{recipe.arena}: {fault}");
            Console.WriteLine($"{recipe.arena}: {bake.plan.sectors.Count} sectors, {bake.plan.vertices.Count} corners, {bake.faults.Count} faults, {watch.ElapsedMilliseconds} ms");
        }
        // Faults do not change the exit code, so a caller learns of them only from the printed
        // lines.
        return 0;
    }
}
