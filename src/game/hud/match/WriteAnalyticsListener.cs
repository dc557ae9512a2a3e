namespace Game.UI.HUD;

/// <summary>Writes a marker into the log when Left Shift and W are pressed, to find a moment of the match later.</summary>
public sealed class WriteAnalyticsListener : Component
{
    protected override void OnUpdate()
    {
        if (Input.GetKey(Key.LeftShift) && Input.GetKeyDown(Key.W))
            Log.Info("Writing Analytics");
    }
}
