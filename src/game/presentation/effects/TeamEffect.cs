/*
 * Shows one effect differently to each viewer: whenever a player's camera begins to render, the
 * effect's own player and the viewing player go to TeamObjects, which holds both sets of objects.
 * The effect is registered for those calls from OnActivate until OnDeactivate.
 */
namespace Game;

/// <summary>A particle effect with different objects for teammates and enemies.</summary>
public sealed class TeamEffect : ParticleSystemEffect, ITankPlayerControllerCameraListener
{
    public SceneObject[] teammateObjects = [];
    public SceneObject[] enemyObjects = [];

    LinkedListNode<ITankPlayerControllerCameraListener> ITankPlayerControllerCameraListener.node => _listenerNode;

    private readonly LinkedListNode<ITankPlayerControllerCameraListener> _listenerNode;
    private TeamObjects _objects = null!;

    /// <summary>
    /// Made here because a field initialiser cannot refer to this.
    /// </summary>
    public TeamEffect() => _listenerNode = new(this);

    protected override void OnCreate()
    {
        base.OnCreate();
        // In the constructor both arrays would still be the empty ones of their initialisers.
        _objects = new(teammateObjects, enemyObjects, teammateObjects);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        TankPlayerController.AddCameraListener(this);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        TankPlayerController.RemoveCameraListener(this);
    }

    public void OnPlayerControllerBeginRender(TankPlayerController controller) => _objects.Show(player, controller.player);
}
