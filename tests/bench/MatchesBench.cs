using Engine;
using Game;

namespace Bench;

/// <summary>Hosts ten matches in a row in a real window, with the menu in between, and prints how large the game is after each.</summary>
internal static class MatchesBench
{
    private const string menu = "Menu";
    private const int matches = 10;
    private const int matchFrames = 600;
    private const int menuFrames = 120;
    private const int longestWait = 3600; // frames

    public static void Run() => DrawBench.InWindow(PlayMatches);

    private static void PlayMatches(Desktop.Window window)
    {
        Startup.Prepare();
        Scenes.Load("Main");
        WaitInMenu(window);
        for (int match = 1; match <= matches; match++)
        {
            Engine.Random.state = 1; // the same place each time, because whatever is seen for the first time takes memory
            MenuVariableUpdater.HostGame();
            RunUntil(window, static () => TankPlayer.playerCount > 0);
            PlayBench.Spawn(window.RunFrame);
            DrawBench.PlayAhead(window, seconds => PlayBench.Play(seconds, fires: true, window.RunFrame), matchFrames);
            MenuVariableUpdater.LoadMenu();
            WaitInMenu(window);
            PrintSize(match);
        }
    }

    private static void WaitInMenu(Desktop.Window window)
    {
        RunUntil(window, static () => Scenes.active.name == menu);
        DrawBench.PlayAhead(window, window.RunFrame, menuFrames);
    }

    private static void RunUntil(Desktop.Window window, Func<bool> isDone)
    {
        for (int frame = 0; !isDone(); frame++)
        {
            if (frame == longestWait)
                throw new InvalidOperationException("The match or the menu does not open.");
            window.RunFrame(1 / 60.0);
        }
    }

    private static void PrintSize(int match)
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true); // gives free memory back to the system
        Console.WriteLine(
            $"  after match {match, 2}: objects {GC.GetTotalMemory(forceFullCollection: true) / 1e6, 6:F1} MB, the whole process {Environment.WorkingSet / 1e6, 6:F0} MB"
        );
    }
}
