using System.Diagnostics;
using Desktop;
using Raylib_cs;

namespace Tests.DesktopWindow;

public sealed class WindowTests : EngineTest
{
    [SetUp]
    public void OpenContent()
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is null)
            Assert.Ignore("These tests need Linux and a screen: run them under xvfb-run.");
        Resources.Open(ContentFolder.path, System.Reflection.Assembly.Load("Game"));
    }

    [Test]
    public void AWindowAndItsScreenshotAreLargerOnAScaledScreen()
    {
        using var screen = new ScaledScreen(1.5f);
        using var window = new Window("Test", 640, 360);
        window.RunFrame(0);
        var pixels = Window.ReadPicture(out int width);
        Assert.That((width, pixels.Length / width), Is.EqualTo((960, 540)));
    }

    [Test]
    public void AFullScreenWindowGivesWayToTheOneThatThePlayerSwitchedTo()
    {
        using var window = new Window("Test", 640, 360);
        Device.fullScreen = true;
        window.RunFrame(0);
        Input.focused = false;
        window.RunFrame(0);
        bool isTopmost = Raylib.IsWindowState(ConfigFlags.TopmostWindow);
        Device.fullScreen = false;
        Input.focused = true;
        Assert.That(isTopmost, Is.False);
    }

    [Test]
    public void AWindowClosesAlsoIfTheClipboardManagerIsSilent()
    {
        using var manager = new SilentClipboardManager();
        var window = new Window("Test", 640, 360);
        Platform.desktop!.CopyText("skirmora:invite/1");
        var closing = Stopwatch.StartNew();
        window.Dispose(); // Raylib alone would wait for ever
        Assert.That(closing.Elapsed.TotalSeconds, Is.LessThan(10));
    }

    [Test]
    public void WithoutAScreenTheProgramEndsWithASentence()
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "skirmora"), ["picture", "Pip", "pip.png"])
        {
            RedirectStandardError = true,
            Environment = { ["DISPLAY"] = ":none", ["XDG_CONFIG_HOME"] = Path.Combine(Path.GetTempPath(), "no-screen") },
        };
        using var program = Process.Start(start)!;
        Assert.That(
            program.StandardError.ReadToEnd(),
            Does.Contain("\nNo window can be opened. The game needs a screen and OpenGL 3.3.\n")
        );
        program.WaitForExit();
        Assert.That(program.ExitCode, Is.EqualTo(1));
    }
}
