using System.Numerics;

namespace Game;

/// <summary>Whose team a computer player is in, as seen by the local user.</summary>
public enum AISpawnPointTeam
{
    Random,
    Teammate,
    Enemy,
}

/// <summary>
/// Brings a computer player with a tank into the match of a host. By default it drives about at random; other types of spawn points give
/// it something to do.
/// </summary>
public partial class AISpawnPoint : Component
{
    private static Statics? _statics;

    public Settings.Tank tankType = null!;
    public AISpawnPointTeam team;
    public string playerName = "";

    /// <summary>The tank's first level; 0 or less for the usual one.</summary>
    public int level = -1;

    /// <summary>Otherwise it waits until someone calls <see cref="RequestController"/>.</summary>
    public bool spawnOnAwake;

    /// <summary>Null until the computer player is there, and after its tank was destroyed.</summary>
    public TankPlayerControllerAI? controller { get; private set; }

    protected static TankPlayerController? localUserController => _statics?.localUserController;

    protected override void OnCreate() => _statics ??= new();

    protected override void OnStart()
    {
        if (spawnOnAwake)
            StartRoutine(RequestFirstController());
    }

    protected override void OnRemove()
    {
        ReleaseController();
        _statics?.End();
        _statics = null;
    }

    private Steps RequestFirstController()
    {
        yield return Wait.Frame;
        RequestController();
    }

    /// <summary>Asks for a computer player. It comes at once, or when the local user is there.</summary>
    public void RequestController() => _statics?.AssignAIControllerToSpawnPoint(this);

    protected virtual void AssignController(TankPlayerControllerAI assigned)
    {
        ReleaseController();
        controller = assigned;
        TankPlayer player = assigned.player;
        player.tankSettings = tankType;
        assigned.targetPlayer = localUserController?.player;
        player.SetName(playerName);
        Vector2 place = transform.position.AsVector2();
        player.SpawnTank(place.X, place.Y, force: true);
        player.onTankDestroyedByPlayer += OnControllerTankDestroyedByPlayer;
        if (level > 0)
            assigned.tank.OrNull()?.ForceLevelUp(level);
    }

    /// <summary>The computer player now waits for another spawn point.</summary>
    private void OnControllerTankDestroyedByPlayer(DestroyedPlayerTankInfo destroyer) => ReleaseController();

    private void ReleaseController()
    {
        if (controller != null)
            controller.player.onTankDestroyedByPlayer -= OnControllerTankDestroyedByPlayer;
        controller = null;
    }
}

/// <summary>Its computer player wanders about in an area.</summary>
public sealed class AISpawnPointArea : AISpawnPoint
{
    /// <summary>Relative to the spawn point. Rotation and scale do not change its size.</summary>
    public Rect volume;

    protected override void AssignController(TankPlayerControllerAI assigned)
    {
        base.AssignController(assigned);
        Vector3 corner = transform.ToWorld(new(volume.x, volume.y, 0));
        assigned.MoveInVolume(new(corner.X, corner.Y, volume.width, volume.height));
    }
}

/// <summary>Its computer player attacks the local user.</summary>
public sealed class AISpawnPointAttack : AISpawnPoint
{
    protected override void AssignController(TankPlayerControllerAI assigned)
    {
        base.AssignController(assigned);
        if (localUserController is { } user)
            assigned.AttackPlayer(user.player);
    }
}
