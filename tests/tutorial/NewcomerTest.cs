using Tests.Account;
using Tests.OfMatchmaking;

namespace Tests.OfMenus;

/// <summary>A <see cref="Newcomer"/> at the first start of the game, with a backend that knows nobody.</summary>
public abstract class NewcomerTest
{
    /// <summary>In which a newcomer drives in a real match, in seconds of the game.</summary>
    protected const double longest = 300;

    private protected MatchmadeMatch match { get; private set; } = null!;
    protected Peer player { get; private set; } = null!;
    private string _profile = "";

    [SetUp]
    public void InstallTheGame()
    {
        _profile = Directory.CreateTempSubdirectory("newcomer").FullName;
        match = new(AccountTest.ReadCatalogue());
        match.StartServer();
        StartGame();
    }

    [TearDown]
    public void UninstallTheGame()
    {
        match.Dispose();
        Directory.Delete(_profile, recursive: true);
    }

    protected void StartGame()
    {
        player = match.AddClient(inMenu: false, isNew: true);
        player.Run(
            _profile,
            static profile =>
            {
                StoredSettings.Open(profile);
                Scenes.Load("Menu");
            }
        );
        match.Advance(seconds: 0.2);
    }

    protected void RestartGame()
    {
        player.Run(static () => StoredSettings.Save()); // as at the end of the program
        match.Kill(player);
        StartGame();
    }

    /// <param name="until">A message; empty for driving in a real match.</param>
    protected void Play(string until)
    {
        player.Run(until, static until => Newcomer.Begin(until));
        for (int i = 0; i < longest && !player.Run(static () => Newcomer.hasArrived); i++)
            Advance(seconds: 1);
        Assert.That(player.Run(static () => Newcomer.hasArrived), $"until {until}: {player.Run(static () => Newcomer.Describe())}");
    }

    protected void Advance(double seconds)
    {
        match.Advance(seconds);
        player.Run(match.backend.time.GetUtcNow().UtcDateTime, static now => UtcClock.Follow(() => now));
    }
}
