using System.Numerics;
using Desktop;
using Engine;
using Game;
using Utilities.Networking;
using Component = Engine.Component;

namespace Bench;

/// <summary>What the match display adds to a frame with 40 tanks in view, all of them moving. Painting needs a screen, if only a virtual one.</summary>
internal static class HudBench
{
    private const int tanks = 40, tanksInRow = 8, warmUpFrames = 2000; // until the histories of the tanks are full

    public static void Run()
    {
        App.Play.OpenContent();
        Gather();
        var display = FindDisplay();
        Measurement.Print("frame with the display", static () => Frame.Run(1 / 60.0));
        display.sceneObject.SetActive(false);
        Measurement.Print("frame without it", static () => Frame.Run(1 / 60.0));
        display.sceneObject.SetActive(true);
        Paint(display);
        Scenes.Load("");
    }

    /// <summary>Hosts a match in which 40 tanks drive about in one place.</summary>
    internal static void Gather(int frames = warmUpFrames)
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        while (TankPlayer.playerCount == 0) Frame.Run(0);
        for (int i = 0; i < tanks; i++) Spawn(i);
        new SceneObject("Drivers").AddComponent<Drivers>();
        for (int i = 0; i < frames; i++) Frame.Run(1 / 60.0);
    }

    private static void Paint(Canvas display)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux()) { Console.WriteLine("  painting skipped: no screen"); return; }
        using var window = new Window("Skirmora");
        var painter = (CanvasPainter)window.graphics.painter!;
        Measurement.Print("collecting it", () => { painter.Begin(1280, 720); display.Draw(painter); painter.Forget(); });
        Measurement.Print("painting it", () => { painter.Begin(1280, 720); display.Draw(painter); painter.End(); Gl.Finish(); });
    }

    private static void Spawn(int number)
    {
        if (number > 0) TankPlayer.CreateLocalPlayer();
        var player = TankPlayer.GetPlayer(number);
        player.tankSettings = TankPlayer.GetRandomStandardTank();
        player.SpawnTank(number % tanksInRow * 3 - 10, number / tanksInRow * 3 - 6, force: true);
    }

    private static Canvas FindDisplay()
    {
        var canvases = new List<Canvas>();
        Scenes.FindAll(canvases);
        return canvases.Find(static canvas => canvas.sceneObject.name == "Display")!;
    }

    public sealed class Drivers : Component
    {
        protected internal override void OnUpdate()
        {
            var (sine, cosine) = MathF.SinCos((float)Time.time * 3);
            for (int i = 0; i < TankPlayer.playerCount; i++)
                PlayerTank.GetTankForReference(TankPlayer.GetPlayer(i).tank.tankId)?.AddMoveInput(new Vector2(sine, cosine));
        }
    }
}
