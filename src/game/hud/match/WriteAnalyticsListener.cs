namespace Game.UI.HUD;

/// <summary>Left Shift and W mark a moment of the match in the log, for whoever reads it later.</summary>
public sealed class WriteAnalyticsListener : Component
{
    protected override void OnUpdate()
    {
        if (Input.GetKey(Key.LeftShift) && Input.GetKeyDown(Key.W))
            Log.Info("Writing Analytics");
    }
}
