namespace Game;

/// <summary>Tells the server with each click and key that the player is not idle, while a screen hides the arena.</summary>
public sealed class StopIdlingOnInput : Component
{
    protected override void OnUpdate()
    {
        if (Input.anyPressed)
            TankPlayerController.localPlayerController.OrNull()?.player.SendStopIdlingRequest();
    }
}
