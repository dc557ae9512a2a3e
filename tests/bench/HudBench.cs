/*
 * Times frames of a crowded match with the HUD's canvas active, then inactive, then inactive with
 * shields on the tanks, and at last the drawing of the canvas by itself. The steps of Run build on
 * one another: the crowd is gathered and has moved before the first measurement, and the canvas is
 * switched on again before Paint draws it.
 */
using Desktop;
using Engine;
using Game;

namespace Bench;

/// <summary>Measures the HUD in a frame with 40 moving tanks in view. Drawing it needs a screen, such as Xvfb.</summary>
internal static class HudBench
{
    private const int warmUpFrames = 600; // until all tanks have left their spawn capsules

    public static void Run()
    {
        App.Play.OpenContent();
        Crowd.Gather();
        for (int i = 0; i < warmUpFrames; i++)
            Frame.Run(1 / 60.0);
        var display = FindDisplay();
        Measurement.Print("frame with the display", static () => Frame.Run(1 / 60.0));
        display.sceneObject.SetActive(false);
        Measurement.Print("frame without it", static () => Frame.Run(1 / 60.0));
        for (int i = 0; i < Crowd.size; i++)
            TankPlayer.GetPlayer(i).tank.GiveShield(default, 50);
        Measurement.Print("the same with a bubble round every tank", static () => Frame.Run(1 / 60.0));
        display.sceneObject.SetActive(true);
        Paint(display);
        Scenes.Load("");
    }

    private static void Paint(Canvas display)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux())
        {
            Console.WriteLine("  painting skipped: no screen");
            return;
        }
        using var window = new Window("Skirmora");
        var painter = (CanvasPainter)window.graphics.painter!;
        Measurement.Print(
            "collecting it",
            () =>
            {
                painter.Begin(1280, 720);
                display.Draw(painter);
                // Forget stands in the place of End, so this figure leaves out what End and the
                // graphics card add in the next one.
                painter.Forget();
            }
        );
        Measurement.Print(
            "painting it",
            () =>
            {
                painter.Begin(1280, 720);
                display.Draw(painter);
                painter.End();
                // Waits until the graphics card has finished; otherwise the time could cover
                // little more than handing over the commands.
                Gl.Finish();
            }
        );
    }

    private static Canvas FindDisplay()
    {
        var canvases = new List<Canvas>();
        Scenes.FindAll(canvases);
        return canvases.Find(static canvas => canvas.sceneObject.name == "Display")!;
    }
}
