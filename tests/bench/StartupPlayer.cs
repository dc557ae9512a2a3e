using System.Diagnostics;
using Desktop;
using Engine;
using Game;
using Tests;
using Utilities.Networking;

namespace Bench;

/// <summary>
/// Plays the real program as fast as possible: goes into a match, spawns, drives, shoots and self-destructs. At each station it prints
/// the longest frame since the one before, in real time and in processor time of the main thread.
/// </summary>
internal sealed class StartupPlayer
{
    /// <summary>The program's exit code after the last station.</summary>
    public const int arrived = 7;

    /// <summary>The environment variable with the key to press in the menu: H hosts, Enter plays on a dedicated server.</summary>
    public const string keyVariable = "SKIRMORA_BENCH_KEY";

    private readonly IEnumerator<bool> _way;
    private double _lastFrame;
    private double _lastWork;
    private double _longestFrame;
    private double _mostWork;

    private static TankPlayer player => TankPlayerController.localPlayerController!.player;
    private static PlayerTank? tank => TankPlayerController.localPlayerController.OrNull()?.tank.OrNull();

    public StartupPlayer() => _way = Go().SelectMany(static step => step).GetEnumerator();

    /// <summary>Runs before each frame, and posts itself for the next one.</summary>
    public void Play()
    {
        var now = Stopwatch.GetElapsedTime(0).TotalMilliseconds;
        var work = ProcessorTime.milliseconds;
        if (_lastFrame > 0)
        {
            _longestFrame = Math.Max(_longestFrame, now - _lastFrame);
            _mostWork = Math.Max(_mostWork, work - _lastWork);
        }
        _lastFrame = now;
        _lastWork = work;
        if (_way.MoveNext())
            MainThread.Post(Play);
        else
            Device.Quit(arrived);
    }

    private IEnumerable<IEnumerable<bool>> Go()
    {
        yield return Until(static () => Find<Game.Main>() != null);
        Tell("first picture");
        yield return Until(static () => Find<Menu>() != null && Find<Game.Main>()!.overlay == null);
        Tell("menu");
        FinishedTutorial.Pretend();
        yield return Until(static () => Find<GooglePlayMenu>() != null || Find<LoginMenu>() == null);
        if (Find<GooglePlayMenu>() != null)
            yield return Do("press Enter"); // as a guest
        yield return Until(static () => Find<LoginMenu>() == null);
        Tell("logged in");
        var key = Environment.GetEnvironmentVariable(keyVariable);
        yield return Do($"hold {key}", $"release {key}");
        Tell("click");
        if (key == "H") // another match may run on this machine
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        yield return Until(static () => Find<SpawnMenu>() != null && Find<LoadingScreen>() == null);
        Tell("respawn menu");
        yield return Until(static () => player.MaySpawn(player.position)); // the camera may pass over a block, where nobody can spawn
        yield return Do("click 640 360", "hold D");
        yield return Until(static () => tank != null);
        Tell("capsule");
        float start = tank!.transform.position.X;
        yield return Until(() => tank.transform.position.X > start);
        Tell("driving");
        yield return Do("release D", "wait 1");
        Tell("a second later");
        yield return Do("move 640 100", "press LeftMouse 0.5", "wait 1.5");
        Tell("first shots");
        yield return Do("press M", "wait 1", "press M", "wait 0.5");
        Tell("first map");
        yield return Do("press Escape", "wait 0.5");
        Tell("first question");
        yield return Do("press Y", "wait 2");
        Tell("first death");
    }

    private void Tell(string station)
    {
        Console.WriteLine($"{station}\t{_longestFrame}\t{_mostWork}");
        _longestFrame = _mostWork = 0;
    }

    private static IEnumerable<bool> Until(Func<bool> isReached)
    {
        while (!isReached())
            yield return true;
    }

    private static IEnumerable<bool> Do(params string[] steps)
    {
        var script = new InputScript(string.Join('\n', steps));
        for (script.Write(); !script.isOver; script.Write())
            yield return true;
    }

    private static T? Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found.FirstOrDefault();
    }
}
