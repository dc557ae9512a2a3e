using Backend;
using BackendPlatform.Client;
using BackendPlatform.Service;
using Desktop;
using Engine;
using Game;
using Tests;
using UIDesigner;

namespace Bench;

/// <summary>Measures a frame of each page of the menu in a real window, for a player who has just begun. Needs a screen, such as Xvfb.</summary>
internal static class PagesBench
{
    private const double frame = 1 / 60.0;

    /// <summary>Time for the login, and for all that moves in.</summary>
    private const int settlingFrames = 16;
    private const int measuredFrames = 10;
    private const double settlingFrame = 0.2;

    private static readonly string[] _pages = ["Play", "Tanks", "Friends", "Store", "Ranks"];

    public static void Run()
    {
        App.Play.OpenContent();
        var catalogue = CatalogueReader.Read()!;
        using var service = BackendService.Open(catalogue, new("key"), ":memory:", TimeProvider.System, new(seed: 1), out _)!;
        var connection = new Connection(service);
        BackendClientAPI.connection = connection;
        using var window = new Window("Skirmora");
        Device.frameRate = 0; // no frame waits for its time
        Startup.Prepare();
        Scenes.Load("Main");
        Wait(window);
        var choices = new List<GooglePlayMenu>();
        Scenes.FindAll(choices);
        choices.ForEach(static choice => choice.OnGuestClicked());
        Wait(window);
        for (int i = 0; i < _pages.Length; i++)
        {
            GlobalVariableCollection.variableCollections["MenuVariables"]!.Set("selectedTab", i);
            Show(window, _pages[i]);
        }
        connection.isSilent = true; // so that the stage stays
        GlobalVariableCollection.variableCollections["TankVariables"]!.Set("upgradingTankIndex", 0);
        Show(window, "upgrade of a tank");
    }

    /// <summary>The least time counts: other programs only make a frame longer.</summary>
    private static void Show(Window window, string name)
    {
        Wait(window);
        double least = double.PositiveInfinity;
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < measuredFrames; i++)
        {
            double start = ProcessorTime.milliseconds;
            window.RunFrame(frame);
            Gl.Finish();
            least = Math.Min(least, ProcessorTime.milliseconds - start);
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Console.WriteLine($"  {name, -30}{least, 8:F1} ms  {allocated / measuredFrames, 6} bytes");
    }

    private static void Wait(Window window)
    {
        for (int i = 0; i < settlingFrames; i++)
            window.RunFrame(settlingFrame);
    }

    private sealed class Connection(BackendService service) : IBackendConnection
    {
        public bool isSilent;

        public void Send(string path, string? credential, string body, Action<bool, string> onAnswer)
        {
            if (!isSilent)
                onAnswer(true, service.Answer(Caller.local, path, credential, body).Result);
        }
    }
}
