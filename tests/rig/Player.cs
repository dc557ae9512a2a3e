using System.Numerics;

namespace Rig;

/// <summary>One player, in its own copy of the game's assemblies. The caller has another copy.</summary>
public static class Player
{
    private static int _number;
    private static int _errors;
    private static int _corrections;
    private static int _droppedInputs;

    /// <param name="backendPort">0: the server lets everybody in.</param>
    public static void Join(int port, int number, int backendPort, bool needsTicket)
    {
        _number = number;
        Log.onMessage += HearLog;
        Resources.Open(ContentFolder.path, typeof(TankPlayer).Assembly);
        Prepare(number);
        if (backendPort > 0)
            AccountPlayer.Begin(port, backendPort);
        else
            Enter(
                NetworkTransportManagerConfiguration.GetClientConfiguration(port, "127.0.0.1", "", needsTicket ? $"Player {number}" : "")
            );
    }

    /// <summary>From now on a <see cref="Driver"/> plays in every match.</summary>
    public static void Prepare(int number)
    {
        Startup.Prepare();
        Random.state = (ulong)number;
        Scenes.onLoaded += scene =>
        {
            if (scene.name == Match.arena)
                new SceneObject("Driver").AddComponent<Driver>().number = number;
        };
    }

    /// <summary>Loads the arena with all screens of a match.</summary>
    public static void Enter(NetworkTransportManagerConfiguration configuration)
    {
        NetworkTransportManager.configuration = configuration;
        Scenes.Load(Match.arena);
    }

    public static void RunFrame(double seconds) => Frame.Run(seconds);

    public static bool IsPlaying() => TankPlayerController.localPlayerController != null;

    /// <summary>Only for players with accounts.</summary>
    public static void Leave(bool forGood) => AccountPlayer.Leave(forGood);

    public static int[] Count() =>
        [TankPrediction.positionAdjustmentCount - _corrections, TankPrediction.droppedInputCount - _droppedInputs, _errors];

    public static void ResetCounts()
    {
        _corrections = TankPrediction.positionAdjustmentCount;
        _droppedInputs = TankPrediction.droppedInputCount;
    }

    private static void HearLog(string text, string stackTrace, LogLevel level)
    {
        if (level == LogLevel.Error)
            _errors++;
        if (level != LogLevel.Info)
            Console.Error.WriteLine($"player {_number}: {level}: {text}\n{stackTrace}");
    }
}

/// <summary>
/// Plays automatically: respawns as soon as possible, drives mostly towards the nearest enemy or control point, leads its shots, takes every star
/// and uses its ability near enemies.
/// </summary>
[CallOrder(update: -89)] // after the player's controller, which would overwrite the input
public sealed class Driver : Component
{
    private const float spawnDistance = 15;
    private const float closeEnough = 6;
    private const float sight = 14;
    private const double patience = 1;

    public int number;

    private readonly List<PlayerTank> _tanks = [];
    private readonly List<SpawnMenu> _menus = [];
    private double _nextTurn;
    private double _nextSpawn;
    private Vector2 _way;
    private Vector2 _lastTarget;
    private PlayerTank? _target;

    protected internal override void OnCreate()
    {
        PlayerTank.onPlayerTankAdded += _tanks.Add;
        PlayerTank.onPlayerTankRemoved += Forget;
    }

    protected internal override void OnRemove()
    {
        PlayerTank.onPlayerTankAdded -= _tanks.Add;
        PlayerTank.onPlayerTankRemoved -= Forget;
    }

    private void Forget(PlayerTank tank) => _tanks.Remove(tank);

    protected internal override void OnUpdate()
    {
        if (TankPlayerController.localPlayerController is not { } controller)
            return;
        if (controller.tank is not { } tank)
        {
            ComeBack(controller.player);
            return;
        }
        var enemy = FindEnemy(tank);
        if (Time.time >= _nextTurn)
            Turn(tank, enemy);
        tank.AddMoveInput(_way);
        if (enemy != null)
            Aim(tank, enemy);
        tank.SetFiringInput(true);
        tank.LevelUp();
        if (enemy != null)
            tank.UseAbility();
    }

    private void ComeBack(TankPlayer player)
    {
        if (Time.time < _nextSpawn)
            return;
        if (player.tankSettings == null)
        {
            player.onSpawnTankFailed += reason =>
            {
                if (reason == Game.TankPlayerComponents.SpawnTankFailedReason.TankNotOwned)
                    ChooseTank(player, ++number);
            };
            ChooseTank(player, number);
        }
        else if (
            player.SpawnTank(
                player.position.X + Random.Range(-spawnDistance, spawnDistance),
                player.position.Y + Random.Range(-spawnDistance, spawnDistance)
            )
        )
        {
            _nextSpawn = Time.time + patience;
            CloseMenu();
        }
    }

    /// <summary>As the click does by which a player spawns. Otherwise it would stay open during the fight, and cost time in each frame.</summary>
    private void CloseMenu()
    {
        Scenes.FindAll(_menus);
        foreach (var menu in _menus)
            menu.Hide();
    }

    private void ChooseTank(TankPlayer player, int choice)
    {
        var tanks = Game.Settings.Tank.sortedTanks.Values.ToList();
        player.tankSettings = tanks[choice % tanks.Count];
        _nextSpawn = Time.time + patience;
    }

    private PlayerTank? FindEnemy(PlayerTank own)
    {
        PlayerTank? nearest = null;
        float distance = sight;
        foreach (var tank in _tanks)
            if (
                tank != own
                && !tank.IsTeammate(own.player)
                && Vector2.Distance(tank.localPosition, own.localPosition) is var there
                && there < distance
            )
            {
                nearest = tank;
                distance = there;
            }
        return nearest;
    }

    private void Turn(PlayerTank tank, PlayerTank? enemy)
    {
        _nextTurn = Time.time + Random.Range(0.3f, 1.5f);
        float angle = Random.Range(0, MathF.Tau);
        _way = new(MathF.Sin(angle), MathF.Cos(angle));
        var wanted = (enemy == null ? FindControlPoint(tank) : enemy.localPosition) - tank.localPosition;
        if (wanted.Length() > closeEnough)
            _way = Maths.Normalize(_way + Vector2.Normalize(wanted));
    }

    /// <summary>The nearest live control point: away from there the zone closes.</summary>
    private static Vector2 FindControlPoint(PlayerTank tank) =>
        Enumerable
            .Range(0, ObjectiveIndicator<ControlPointObjectiveIndicator>.indicators)
            .Select(static i => ObjectiveIndicator<ControlPointObjectiveIndicator>.GetIndicator(i)!.position)
            .OrderBy(place => Vector2.Distance(place, tank.localPosition))
            .FirstOrDefault();

    private void Aim(PlayerTank tank, PlayerTank enemy)
    {
        var velocity = enemy == _target && Time.deltaTime > 0 ? (enemy.localPosition - _lastTarget) / Time.deltaTime : default;
        _target = enemy;
        _lastTarget = enemy.localPosition;
        var shot = tank.weaponCollection[0]?.settings.projectileTemplate as Projectile;
        float speed = shot == null ? 0 : shot.fireVelocity.Evaluate(0, 0);
        tank.AddAimInput(
            speed > 0
                ? ProjectileIntersection.CalculateAimDirection(
                    new(tank.localPosition, 0),
                    new(enemy.localPosition, 0),
                    new(velocity, 0),
                    default,
                    speed,
                    0
                )
                : Maths.Normalize(enemy.localPosition - tank.localPosition)
        );
    }
}
