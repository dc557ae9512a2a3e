using Backend;
using BackendPlatform.Client;
using BackendPlatform.Server;
using BackendPlatform.Server.Internal;
using Game;
using Tests.OfMenus;

namespace Tests.OfMatchmaking;

/// <summary>A backend, a dedicated server and players who begin in the menu, with the game's own content.</summary>
/// <param name="catalogue">What the backend knows; null for a small one, whose servers take two players.</param>
internal sealed class MatchmadeMatch(Catalogue? catalogue = null, string database = ":memory:") : IDisposable
{
    private const int framesPerSecond = 30;

    public LocalBackend backend { get; private set; } = new(catalogue ?? MakeCatalogue(), database);
    public readonly List<Peer> clients = [];

    /// <summary>Decides which requests of the clients get no answer: by path and body.</summary>
    public Func<string, string, bool>? losesRequest;

    /// <summary>The backend does what such a request asks, and only its answer gets lost.</summary>
    public bool losesOnlyAnswers;

    /// <summary>After how many seconds the clients give up such a request.</summary>
    public double requestTimeout;

    private readonly List<(long time, Action fail)> _lostRequests = [];
    private readonly List<Peer> _peers = [];
    private long _milliseconds = 1000000;

    private static Catalogue MakeCatalogue() =>
        new()
        {
            titleId = "Skirmora",
            version = LocalBackend.version,
            tanks = new Dictionary<string, CatalogueTank>(),
            chests = new Dictionary<string, CatalogueChest>(),
            capsules = new Dictionary<string, CatalogueCapsule>(),
            maxPlayers = 2,
            maxPreferredPlayers = 2,
            titleData = new Dictionary<string, string>
            {
                ["maxPlayers"] = "2",
                ["respawnDelay"] = "5",
                ["MatchmakingSettings"] = """
                    {"CustomMatchmakingEnabled":1,"MaxPlayersPerServer":2,"MinPreferredPlayersPerServer":1,"MaxPreferredPlayersPerServer":2,
                     "AvailablePlayersPaddingPerServer":0,"MaxAttemptedMatches":3,"MaxJoinAttempts":3}
                    """,
            },
        };

    /// <summary>Leads to the current backend, also after a restart.</summary>
    private Action<string, string?, string, Action<bool, string>> send =>
        (path, credential, body, onAnswer) => backend.send(path, credential, body, onAnswer);

    private Action<string, string?, string, Action<bool, string>> sendAsClient =>
        (path, credential, body, onAnswer) =>
        {
            if (losesRequest?.Invoke(path, body) != true)
            {
                backend.send(path, credential, body, onAnswer);
                return;
            }
            if (losesOnlyAnswers)
                backend.send(path, credential, body, static (_, _) => { });
            _lostRequests.Add(
                (_milliseconds + (long)(requestTimeout * 1000), () => onAnswer(false, "The backend did not answer in time."))
            );
        };

    /// <summary>Only what is in its database outlives this.</summary>
    public void RestartBackend()
    {
        backend.Dispose();
        backend = new(catalogue ?? MakeCatalogue(), database);
    }

    /// <summary>Comes to the backend's list within a second.</summary>
    public Peer StartServer(string? restartHour = null, string name = "dedicated server", string region = "Local")
    {
        var server = Open(name);
        server.Run(
            (send, restartHour, region),
            static given =>
            {
                ServerSettingsData.ServerRestartTimeUTC = given.restartHour;
                ServerSettingsData.TitleSecretKey = LocalBackend.serverKey;
                ServerSettingsData.GameBuildVersion = BuildSettings.settings!.serverCompatabilityVersion;
                ServerSettingsData.GameMode = "Standard";
                ServerSettingsData.ServerHostRegion = given.region;
                ServerSettingsData.ServerHostPort = 0;
                ServerSettingsData.Map = Arenas.first;
                BackendPlayFabServer.connection = new DirectConnection(given.send);
                BackendServerAPI.answerer = BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabServer>.instance;
                Scenes.Load("Server");
            }
        );
        return server;
    }

    /// <summary>A player in the menu, or still without any scene.</summary>
    /// <param name="isNew">Begins with the tutorial.</param>
    public Peer AddClient(bool inMenu = true, bool isNew = false)
    {
        var client = Open("menu " + (clients.Count + 1));
        clients.Add(client);
        client.Run(
            sendAsClient,
            static send =>
            {
                BackendClientAPI.connection = new DirectConnection(send);
                PurchasingService.current = new FreePurchases(static (_, onAnswered) => onAnswered(""));
                Startup.Prepare();
            }
        );
        if (inMenu && !isNew)
            client.Run(static () => FinishedTutorial.Pretend());
        if (inMenu)
            client.Run(static () => Scenes.Load("Menu"));
        Advance(seconds: 0.1);
        if (!isNew)
            LogInAsGuest(client);
        return client;
    }

    /// <summary>Does nothing unless the menu asks how to log in.</summary>
    public void LogInAsGuest(Peer client)
    {
        client.Run(static () =>
        {
            var choices = new List<GooglePlayMenu>();
            Scenes.FindAll(choices);
            foreach (var choice in choices)
                choice.OnGuestClicked();
        });
        Advance(seconds: 0.1);
    }

    /// <summary>Runs until the player is in a match, or back in the menu with a message, whose words are returned.</summary>
    public string Play(Peer client)
    {
        client.Run(static () => MenuVariableUpdater.PlayGame());
        return WaitForEnd(client);
    }

    /// <summary>The longest that players have to look at a loading screen.</summary>
    public string WaitForEnd(Peer client)
    {
        for (double seconds = 0; seconds < 15; seconds += 0.5)
        {
            Advance(0.5);
            if (client.Run(Describe) is { } end)
                return end;
        }
        return "still loading";
    }

    private static string? Describe()
    {
        if (TankPlayer.playerCount > 0)
            return "in a match";
        var popups = new List<ErrorPopup>();
        Scenes.FindAll(popups);
        var screens = new List<LoadingScreen>();
        Scenes.FindAll(screens);
        if (screens.Count > 0 || popups is not [{ shown: true } popup])
            return null;
        popup.Hide();
        return $"{popup.errorMessageText.text}: {popup.errorDescriptionText.text.Split('\n')[0]}"; // without the explanation
    }

    /// <summary>Clicks through a player's screens while the match goes on, with steps of an <see cref="Desktop.InputScript"/>.</summary>
    public void Do(Peer client, params string[] steps)
    {
        client.Run(steps, static steps => ScriptedPlay.Begin(steps));
        while (client.Run(static () => ScriptedPlay.Continue()))
            Advance(seconds: 1.0 / framesPerSecond);
    }

    /// <param name="frames">Frames a second; fewer make a long time pass sooner.</param>
    public void Advance(double seconds, int frames = framesPerSecond)
    {
        for (int left = (int)(seconds * frames); left > 0; left--)
        {
            _milliseconds += 1000 / frames;
            backend.time.Advance(TimeSpan.FromSeconds(1.0 / frames));
            FailLostRequests();
            Peer.Step(1.0 / frames, frames, [.. _peers]);
        }
    }

    private void FailLostRequests()
    {
        foreach (var lost in _lostRequests.FindAll(lost => lost.time <= _milliseconds))
        {
            _lostRequests.Remove(lost);
            lost.fail();
        }
    }

    /// <summary>As if its process was killed: nobody is told.</summary>
    public void Kill(Peer peer) => _peers.Remove(peer);

    /// <summary>As if it had only hung.</summary>
    public void Resume(Peer peer) => _peers.Add(peer);

    public void Dispose() => backend.Dispose();

    private Peer Open(string name)
    {
        var peer = Peer.Take(name, fresh: true);
        _peers.Add(peer);
        peer.Run(
            (Func<long>)(() => _milliseconds),
            static clock =>
            {
                NetworkSimulation.current = new(clock, roundTripTime: 0, static _ => { });
                App.Play.OpenContent();
            }
        );
        return peer;
    }
}
