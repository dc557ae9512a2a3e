using Game;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>A player's way through the shipped screens, with the real backend and scripted input.</summary>
public abstract class JourneyTest : AccountTest
{
    private string _profile = "";
    private Peer? _player;

    protected Peer player => _player!;

    [SetUp]
    public void BeginOnANewDevice()
    {
        _profile = Directory.CreateTempSubdirectory("skirmora-test").FullName;
        _player = null;
    }

    [TearDown]
    public void DeleteProfile() => Directory.Delete(_profile, recursive: true);

    /// <summary>The program's start, with what this device has stored.</summary>
    protected void Start()
    {
        _player?.Run(static () => StoredSettings.Save()); // as at the end of the program
        _player = StartGame("journey", _profile, fresh: true);
        _player!.Run(static () =>
        {
            Input.screenSize = new(1280, 720);
            FinishedTutorial.Pretend();
            Startup.Prepare();
            Scenes.Load("Main");
        });
    }

    protected void Do(params string[] steps) => player.Run(steps, static steps => ScriptedPlay.Run(steps));

    protected bool IsShown(string path) => player.Run(path, static path => ScriptedPlay.Find(path) != null);

    protected string GetText(string path) => player.Run(path, static path => ScriptedPlay.Find(path)?.GetComponent<Text>()?.text ?? "");
}
