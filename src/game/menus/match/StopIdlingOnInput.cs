namespace Game;

/// <summary>Tells the server that a player without a tank is not idle, but uses the screens between two lives. A tank's input tells it anyway.</summary>
public sealed class StopIdlingOnInput : Component
{
    /// <summary>Seconds between two requests, far fewer than a server waits.</summary>
    private const double interval = 10;

    private double _nextTime;

    protected override void OnUpdate()
    {
        if (!Input.anyPressed || Time.unscaledTime < _nextTime)
            return;
        if (TankPlayerController.localPlayerController.OrNull() is not { player: { tank.isNullReference: true } player })
            return;
        _nextTime = Time.unscaledTime + interval;
        player.SendStopIdlingRequest();
    }
}
