namespace Game;

/// <summary>Shows different objects of a projectile or mine to teammates and enemies.</summary>
public abstract class SetTeamObjectsActive<T, U> : TankSpawnedItemNode<T, U>, ITankPlayerControllerCameraListener
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    public SceneObject[] teammateObjects = [];
    public SceneObject[] enemyObjects = [];

    /// <summary>Shown to the owner.</summary>
    public SceneObject[] playerObjects = [];

    /// <summary>The owner also sees the teammates' objects.</summary>
    public bool playerCountsAsTeammate;

    /// <summary>The owner also sees the enemies' objects.</summary>
    public bool playerCountsAsEnemy;

    public LinkedListNode<ITankPlayerControllerCameraListener> node { get; }

    private TeamObjects _objects = null!;

    protected SetTeamObjectsActive() => node = new(this);

    protected override void OnCreate()
    {
        base.OnCreate();
        _objects = new(teammateObjects, enemyObjects, playerObjects);
    }

    public void OnActivate() => TankPlayerController.AddCameraListener(this);

    public void OnDeactivate() => TankPlayerController.RemoveCameraListener(this);

    public void OnPlayerControllerBeginRender(TankPlayerController controller) =>
        _objects.Show(tankSpawnedItem.player, controller.player, playerCountsAsTeammate, playerCountsAsEnemy);
}

/// <summary>The same for projectiles.</summary>
public sealed class SetTeamObjectsActive : SetTeamObjectsActive<Projectile, IProjectileEventListener>, IProjectileEventListener;
