using System.Numerics;
using Desktop;
using Engine;
using Game;
using Utilities.Networking;
using Random = Engine.Random;

namespace App;

/// <summary>
/// Two teams of four fight in the arena by themselves, each with another tank, to be looked at: fight FOLDER saves a picture every
/// tenth of a second, fight alone goes on in the window. Also --after and --seconds, when and how long pictures are taken;
/// --every SECONDS; --x and --y, where they meet; --tank NAME for the player in the middle; --seed for another fight; --hud.
/// </summary>
public sealed class Fight
{
    private const string arena = "Map_02";
    private const int teamSize = 4;
    private const double step = 1 / 60.0;
    private const float betweenLives = 2;
    private const float spawnRadius = 1.5f;
    private const float searchStep = 0.1f;

    private static readonly int _occupied = Fighter.obstacles | Layers.Mask(Layers.localTank);

    /// <summary>The own team first. The posts lie round the meeting place, so that the first one's screen shows them all.</summary>
    private static readonly (string name, string tank, Vector2 post)[] _cast =
    [
        ("Marlo", "Pip", new(-1.5f, -1)),
        ("Tock", "Mantis", new(-6, 4)),
        ("Hazel", "Anvil", new(-7.5f, -1)),
        ("Wren", "Skitter", new(-4.5f, -6)),
        ("Dumpling", "Thimble", new(5.5f, -1.5f)),
        ("Pepperpot", "Rook", new(3.5f, 4)),
        ("Juno_8", "Needle", new(8.5f, 2)),
        ("Bix", "Carousel", new(4.5f, -6)),
    ];

    private readonly Window _window;
    private readonly Vector2 _place;
    private readonly List<Fighter> _fighters = [];
    private readonly List<Game.Settings.Tank> _tanks = [.. _cast.Select(static role => Play.FindTank(role.tank)!)];

    public Fight(Window window, string[] arguments)
    {
        _window = window;
        _place = new(Options.GetNumber(arguments, "--x", -56), Options.GetNumber(arguments, "--y", -7.5f));
        if (Options.GetText(arguments, "--tank") is { } name && Play.FindTank(name) is { } own)
            _tanks[0] = own;
        if (!arguments.Contains("--hud"))
            window.graphics.painter = null;
    }

    public static int Run(string[] arguments)
    {
        if (!Play.OpenContent())
            return 1;
        var folder = arguments.FirstOrDefault() is { } word && !word.StartsWith('-') ? word : null;
        using var window = new Window("Skirmora", hidden: folder != null);
        window.TakeInput(); // from now on everybody knows how large it is
        Random.state = (ulong)Options.GetNumber(arguments, "--seed", 1);
        var fight = new Fight(window, arguments);
        fight.Gather();
        if (folder != null)
            fight.TakePictures(
                Directory.CreateDirectory(folder).FullName,
                Options.GetNumber(arguments, "--after", 2),
                Options.GetNumber(arguments, "--seconds", 8),
                Options.GetNumber(arguments, "--every", 0.1f)
            );
        else
            while (!window.isClosing)
                fight.Go(window.TakeInput());
        return 0;
    }

    /// <summary>Opens the arena and brings the players.</summary>
    public void Gather()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load(arena);
        while (TankPlayer.playerCount == 0)
            _window.RunFrame(step);
        while (TankPlayer.playerCount < 2 * teamSize)
            TankPlayer.CreateLocalPlayer();
        _window.RunFrame(step);
        TankPlayerController.localPlayerController!.enabled = false; // it would listen to the devices
        SkirmoraServerVars.vars.respawnDelay = betweenLives;
        for (int i = 0; i < 2 * teamSize; i++)
        {
            var fighter = new SceneObject("Fighter").AddComponent<Fighter>();
            fighter.player = TankPlayer.GetPlayer(i);
            fighter.post = FindRoom(_place + _cast[i].post, Fighter.obstacles);
            fighter.player.SetName(_cast[i].name);
            if (i % teamSize == 0)
                fighter.player.CreateTeam();
            else
                fighter.player.JoinTeam(_fighters[i / teamSize * teamSize].player.team);
            _fighters.Add(fighter);
        }
        for (int i = 0; i < _fighters.Count; i++)
            _fighters[i].rival = _fighters[(i + teamSize) % _fighters.Count];
    }

    private void TakePictures(string folder, float after, float seconds, float every)
    {
        double start = Time.time;
        for (double next = after; next < after + seconds; next += every)
        {
            while (Time.time < start + next)
                Go(step);
            Window.SavePicture(Path.Combine(folder, $"{Math.Round(next * 1000):00000}.png"));
        }
    }

    /// <summary>One frame. Who lost a tank gets the next one soon.</summary>
    public void Go(double seconds)
    {
        for (int i = 0; i < _fighters.Count; i++)
            if (_fighters[i].tank == null && _fighters[i].player.timeUntilNextRespawn <= 0)
                Spawn(i);
        _window.RunFrame(seconds);
    }

    private void Spawn(int fighter)
    {
        var player = _fighters[fighter].player;
        player.tankSettings = _tanks[fighter];
        var spot = FindRoom(_fighters[fighter].post!.Value, _occupied);
        player.SpawnTank(spot.X, spot.Y, force: true);
        if (fighter == 0)
            HideSpawnMenu();
    }

    /// <summary>Searches farther and farther round a place; the place itself when there is no room near it.</summary>
    private static Vector2 FindRoom(Vector2 near, int layers)
    {
        Span<Collider> found = new Collider[1];
        for (int attempt = 1; attempt < 100; attempt++)
        {
            var spot = near + Vector2.UnitY.OffsetDirection(Random.Range(0f, 360f)) * attempt * searchStep;
            if (Physics.OverlapCircle(spot, spawnRadius, layers, found) == 0)
                return spot;
        }
        return near;
    }

    /// <summary>It waits for a click.</summary>
    private static void HideSpawnMenu()
    {
        var menus = new List<SpawnMenu>();
        Scenes.FindAll(menus);
        foreach (var menu in menus)
            menu.Hide();
    }
}
