using System.CommandLine;
using System.Numerics;
using Desktop;
using Engine;
using Game;
using Utilities;
using Utilities.Networking;
using Random = Engine.Random;

namespace App;

/// <summary>Two teams of four computer players fight in the arena, each with another tank: in a window, or as a series of screenshots.</summary>
public sealed class Fight
{
    public static readonly Vector2 usualPlace = new(-56, -7.5f);

    private const string arena = "Map_02";
    private const int teamSize = 4;
    private const double step = 1 / 60.0;
    private const float betweenLives = 2;
    private const float spawnRadius = 1.5f;
    private const float searchStep = 0.1f;

    private static readonly int _occupied = Fighter.obstacles | Layers.Mask(Layers.localTank);

    /// <summary>The first player's team comes first. All posts fit on that player's screen, relative to the meeting place.</summary>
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

    private static readonly Argument<string?> _folder = new("folder")
    {
        Description = "Where to save the screenshots; a window opens if omitted",
        Arity = ArgumentArity.ZeroOrOne,
    };
    private static readonly Option<float> _after = NumberOption.Create("--after", "Seconds before the first screenshot", 2f, 0, 3600);
    private static readonly Option<float> _seconds = NumberOption.Create("--seconds", "How long screenshots are taken", 8f, 0, 3600);
    private static readonly Option<float> _every = NumberOption.Create("--every", "Seconds between two screenshots", 0.1f, 0.001f, 3600);
    private static readonly Option<float> _x = NumberOption.Create("--x", "Where they meet", usualPlace.X, -1000, 1000);
    private static readonly Option<float> _y = NumberOption.Create("--y", "Where they meet", usualPlace.Y, -1000, 1000);
    private static readonly Option<string> _tank = new("--tank")
    {
        Description = "The tank of the player in the middle",
        HelpName = "name",
        DefaultValueFactory = static _ => _cast[0].tank,
    };
    private static readonly Option<int> _cogs = NumberOption.Create("--cogs", "Cogs that each tank collects per second", 0, 0, 10000);
    private static readonly Option<int> _seed = NumberOption.Create("--seed", "Another number gives another fight", 1, 0, int.MaxValue);
    private static readonly Option<bool> _hud = new("--hud") { Description = "Show the match display too" };

    /// <summary>Collected by each tank per second.</summary>
    public int cogs;

    private readonly Window _window;
    private readonly Vector2 _place;
    private readonly List<Fighter> _fighters = [];
    private double _nextCogs;
    private readonly List<Game.Settings.Tank> _tanks = [.. _cast.Select(static role => Play.FindTank(role.tank)!)];

    /// <param name="own">The tank of the player in the middle; Pip if it is null.</param>
    public Fight(Window window, Vector2 place, Game.Settings.Tank? own = null)
    {
        _window = window;
        _place = place;
        if (own is not null)
            _tanks[0] = own;
    }

    public static Command CreateCommand()
    {
        var command = new Command("fight", "Watch eight computer players fight, or save screenshots of it")
        {
            _folder,
            _after,
            _seconds,
            _every,
            _x,
            _y,
            _tank,
            _cogs,
            _seed,
            _hud,
        };
        command.SetAction(Run);
        return command;
    }

    private static int Run(ParseResult arguments)
    {
        Profile.Open(arguments);
        if (!Play.OpenContent())
            return 1;
        var tankName = arguments.GetValue(_tank)!;
        if (Play.FindTank(tankName) is not { } tank)
            return Program.Fail(Play.DescribeUnknownTank(tankName));
        var folder = arguments.GetValue(_folder);
        if (folder is not null && !CreateFolder(folder))
            return 1;
        using var window = new Window("Skirmora", hidden: folder is not null);
        window.TakeInput(); // sets the size of the screen
        if (!arguments.GetValue(_hud))
            window.graphics.painter = null;
        Random.state = (ulong)arguments.GetValue(_seed);
        var fight = new Fight(window, new(arguments.GetValue(_x), arguments.GetValue(_y)), tank) { cogs = arguments.GetValue(_cogs) };
        fight.Gather();
        if (folder is not null)
            return fight.TakePictures(folder, arguments.GetValue(_after), arguments.GetValue(_seconds), arguments.GetValue(_every)) ? 0 : 1;
        while (!window.isClosing)
            fight.Go(window.TakeInput());
        return 0;
    }

    private static bool CreateFolder(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Folder Cannot Be Made: " + exception.Message);
            return false;
        }
    }

    /// <summary>Opens the arena as a host and creates the players.</summary>
    public void Gather()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetTrainingConfiguration();
        Scenes.Load(arena);
        while (TankPlayer.playerCount == 0)
            _window.RunFrame(step);
        Redzone.Deactivate();
        while (TankPlayer.playerCount < 2 * teamSize)
            IdlePlayers.Add();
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

    private bool TakePictures(string folder, float after, float seconds, float every)
    {
        double start = Time.time;
        for (double next = after; next < after + seconds; next += every)
        {
            while (Time.time < start + next)
                Go(step);
            if (!Window.SavePicture(Path.Combine(folder, $"{Math.Round(next * 1000):00000}.png")))
                return false;
        }
        return true;
    }

    /// <summary>Runs one frame and respawns destroyed tanks.</summary>
    public void Go(double seconds)
    {
        for (int i = 0; i < _fighters.Count; i++)
            if (_fighters[i].tank == null && _fighters[i].player.timeUntilNextRespawn <= 0)
                Spawn(i);
        if (cogs > 0 && Time.time >= _nextCogs)
            GiveCogs();
        _window.RunFrame(seconds);
    }

    private void GiveCogs()
    {
        _nextCogs = Time.time + 1;
        foreach (var fighter in _fighters)
            fighter.tank?.GiveResources(cogs);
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

    /// <summary>The nearest free position, or the given one if everything around it is occupied.</summary>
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

    /// <summary>The respawn menu would wait for a click.</summary>
    private static void HideSpawnMenu()
    {
        var menus = new List<SpawnMenu>();
        Scenes.FindAll(menus);
        foreach (var menu in menus)
            menu.Hide();
    }
}
