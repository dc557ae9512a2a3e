using System.Numerics;

namespace Game;

/// <summary>Asks phones with a fine screen for a coarser picture, which they can draw in time. The game does not use it.</summary>
public sealed class AndroidResolutionScaler : Component
{
    // The native size, taken before the first reduction; it stays for the whole run of the program.
    public static int defaultWidth { get; private set; }
    public static int defaultHeight { get; private set; }

    private const int maximumWidth = 960;
    private const int refreshRate = 30;

    protected override void OnStart()
    {
        Vector2 screen = Input.screenSize;
        if (defaultWidth == 0)
            defaultWidth = (int)screen.X;
        if (defaultHeight == 0)
            defaultHeight = (int)screen.Y;
        if (defaultWidth == 0)
            return; // a server has no screen
        int width = Math.Min(defaultWidth, maximumWidth);
        int height = Maths.RoundToInt(width * ((float)defaultHeight / defaultWidth));
        Device.wantedResolution = new(width, height, refreshRate);
    }
}
