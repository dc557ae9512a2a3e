namespace Game;

/// <summary>Something that looks different to each player, such as in the colour of its side.</summary>
public interface ITankPlayerControllerCameraListener
{
    /// <summary>Holds the listener itself. It is made once and stands in the controllers' list while somebody may see the thing.</summary>
    LinkedListNode<ITankPlayerControllerCameraListener> node { get; }

    /// <summary>Before the picture of the controller's player is drawn.</summary>
    void OnPlayerControllerBeginRender(TankPlayerController controller);
}
