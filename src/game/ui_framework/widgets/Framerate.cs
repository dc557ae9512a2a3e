namespace Game.UI;

/// <summary>Shows the frame rate.</summary>
public class Framerate : Text
{
    private const float updateInterval = 1;

    private FramerateMeasurer _framerateMeasurer = null!;
    private float _fps;

    // Starts a new measurement, because no frames were counted while it was hidden.
    protected override void OnEnable()
    {
        base.OnEnable();
        _framerateMeasurer = new(updateInterval);
    }

    protected override void OnUpdate()
    {
        if (!_framerateMeasurer.Update() || Maths.Approximately(_framerateMeasurer.fps, _fps))
            return;
        _fps = _framerateMeasurer.fps;
        text = $"{_fps:0.} fps";
    }
}
