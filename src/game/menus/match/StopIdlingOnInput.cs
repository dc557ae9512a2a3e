namespace Game;

/// <summary>
/// Tells the server that a player without a tank is not idle, but uses the screens between two lives, and warns players who are. A tank's
/// input tells it anyway.
/// </summary>
public sealed class StopIdlingOnInput : Component
{
    /// <summary>Shown shortly before the server gives the player's place away.</summary>
    public SceneObject warning = null!;

    /// <summary>Seconds between two requests, far fewer than a server waits.</summary>
    private const double interval = 10;

    /// <summary>Seconds without input. The server waits for 90, some of which may have passed before the last input.</summary>
    private const double patience = 65;

    private double _nextTime;
    private double _idleSince;

    protected override void OnUpdate()
    {
        var player = TankPlayerController.localPlayerController.OrNull()?.player;
        bool isBetweenLives = player is { tank.isNullReference: true };
        if (!isBetweenLives || Input.anyPressed)
            _idleSince = Time.unscaledTime;
        warning.SetActive(!NetworkTransportManager.isServer && Time.unscaledTime > _idleSince + patience);
        if (!isBetweenLives || !Input.anyPressed || Time.unscaledTime < _nextTime)
            return;
        _nextTime = Time.unscaledTime + interval;
        player!.SendStopIdlingRequest();
    }
}
