/*
 * Registers for camera callbacks when the ability is used or seen running, and unregisters when it
 * stops. In between, each callback hands the ability's user and the viewing player to the object
 * sets built in OnCreate, so the choice is made per viewer.
 */
namespace Game;

/// <summary>Shows different objects of a running ability to the user's team and to enemies.</summary>
public sealed class TankAbilityNodeSetTeamObjectsActive : TankAbilityNode, ITankPlayerControllerCameraListener
{
    public SceneObject[] teammateObjects = [];
    public SceneObject[] enemyObjects = [];

    /// <summary>The user sees what enemies see.</summary>
    public bool showPlayerEnemyObjects;

    LinkedListNode<ITankPlayerControllerCameraListener> ITankPlayerControllerCameraListener.node => _playerControllerListenerNode;

    /// <summary>
    /// A LinkedListNode can be in only one list at a time, so this instance holds at most one
    /// registration.
    /// </summary>
    private readonly LinkedListNode<ITankPlayerControllerCameraListener> _playerControllerListenerNode;
    private TeamObjects _objects = null!;

    public TankAbilityNodeSetTeamObjectsActive() => _playerControllerListenerNode = new(this);

    protected override void OnCreate()
    {
        base.OnCreate();
        _objects = new(teammateObjects, enemyObjects, showPlayerEnemyObjects ? enemyObjects : teammateObjects);
    }

    public override void OnUsed() => TankPlayerController.AddCameraListener(this);

    public override void OnSeenRunning() => TankPlayerController.AddCameraListener(this);

    public override void OnStopped() => TankPlayerController.RemoveCameraListener(this);

    public void OnPlayerControllerBeginRender(TankPlayerController controller) => _objects.Show(ability.player, controller.player);
}
