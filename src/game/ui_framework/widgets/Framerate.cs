namespace Game.UI;

/// <summary>Shows how many frames a second the game reaches.</summary>
public class Framerate : Text
{
    private const float updateInterval = 1;

    private FramerateMeasurer _framerateMeasurer = null!;
    private float _fps;

    // The time in which it was hidden had frames, too.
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
