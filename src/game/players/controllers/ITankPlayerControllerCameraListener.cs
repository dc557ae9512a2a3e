namespace Game;

/// <summary>An object that looks different to each player, for example in teammate or enemy colour.</summary>
public interface ITankPlayerControllerCameraListener
{
    /// <summary>The listener's reusable list node. It is in the controllers' list while the object may be visible.</summary>
    LinkedListNode<ITankPlayerControllerCameraListener> node { get; }

    /// <summary>Called before the controller's camera renders.</summary>
    void OnPlayerControllerBeginRender(TankPlayerController controller);
}
