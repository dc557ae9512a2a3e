using System.Numerics;
using Desktop;
using Engine;
using Game;
using Utilities.Networking;
using Random = Engine.Random;

namespace App;

/// <summary>
/// Two teams of four fight in the arena by themselves, each with another tank, to be looked at: fight FOLDER saves a picture
/// every tenth of a second, or as often as --every says. --seconds says for how long and --after when they begin, --x and --y where they meet, and --seed
/// makes another fight. The interface is left out, unless --hud asks for it. Without a folder the fight goes on in the window.
/// </summary>
public static class Fight
{
    private const string arena = "Map_02";
    private const int teamSize = 4, framesPerSecond = 60;
    private const float betweenLives = 2, spawnRadius = 1.8f;
    private const int tanks = 1 << 9;   // the layer LocalTank

    public static int Run(string[] arguments)
    {
        if (!Play.OpenContent()) return 1;
        var folder = arguments.FirstOrDefault(static word => !word.StartsWith('-'));
        using var window = new Window("Skirmora", hidden: folder != null);
        window.TakeInput();     // from now on everybody knows how large it is
        if (!arguments.Contains("--hud")) window.graphics.painter = null;
        var place = new Vector2(Options.GetNumber(arguments, "--x", 0), Options.GetNumber(arguments, "--y", 0));
        Random.state = (ulong)Options.GetNumber(arguments, "--seed", 1);
        var fighters = Gather(window, place);
        if (folder == null)
        {
            while (!window.isClosing) Go(window, fighters, window.TakeInput());
            return 0;
        }
        Directory.CreateDirectory(folder);
        TakePictures(window, fighters, folder, Options.GetNumber(arguments, "--after", 2), Options.GetNumber(arguments, "--seconds", 5), Options.GetNumber(arguments, "--every", 0.1f));
        return 0;
    }

    private static void TakePictures(Window window, List<Fighter> fighters, string folder, float after, float seconds, float step)
    {
        double start = Time.time;
        for (double next = after; next < after + seconds; next += step)
        {
            while (Time.time < start + next) Go(window, fighters, 1.0 / framesPerSecond);
            Window.SavePicture(Path.Combine(folder, $"{(int)Math.Round(next * 1000):00000}.png"));
        }
    }

    private static List<Fighter> Gather(Window window, Vector2 place)
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load(arena);
        while (TankPlayer.playerCount == 0) window.RunFrame(1.0 / framesPerSecond);
        while (TankPlayer.playerCount < 2 * teamSize) TankPlayer.CreateLocalPlayer();
        window.RunFrame(1.0 / framesPerSecond);
        TankPlayerController.localPlayerController!.enabled = false;    // it would listen to the devices
        SkirmoraServerVars.vars.respawnDelay = betweenLives;
        var fighters = new List<Fighter>();
        for (int i = 0; i < 2 * teamSize; i++)
        {
            var fighter = new SceneObject("Fighter").AddComponent<Fighter>();
            (fighter.player, fighter.place) = (TankPlayer.GetPlayer(i), place);
            if (i % teamSize == 0) fighter.player.CreateTeam();
            else fighter.player.JoinTeam(fighters[i / teamSize * teamSize].player.team);
            fighters.Add(fighter);
        }
        return fighters;
    }

    private static void Go(Window window, List<Fighter> fighters, double seconds)
    {
        for (int i = 0; i < fighters.Count; i++)
            if (fighters[i].tank == null && fighters[i].player.timeUntilNextRespawn <= 0) Spawn(fighters[i], i);
        window.RunFrame(seconds);
    }

    /// <summary>Each team comes from its own side.</summary>
    private static void Spawn(Fighter fighter, int index)
    {
        Span<Collider> found = new Collider[1];
        var choice = Game.Settings.Tank.enabledTanks;
        fighter.player.tankSettings = choice[index % choice.Count];
        for (int attempt = 0; attempt < 100; attempt++)
        {
            float side = index < teamSize ? -1 : 1;
            var spot = fighter.place + new Vector2(side * Random.Range(1f, 10f), Random.Range(-5.5f, 5.5f));
            if (Physics.OverlapCircle(spot, spawnRadius, Fighter.obstacles | tanks, found) > 0) continue;
            fighter.player.SpawnTank(spot.X, spot.Y, force: true);
            return;
        }
    }
}
