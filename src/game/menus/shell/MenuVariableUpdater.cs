using Game.Matchmaking;
using Social;
using UIDesigner;

namespace Game;

/// <summary>Starts matches and leads back to the menu. It also binds the variables and events of the menu's screens, which its name tells.</summary>
public static class MenuVariableUpdater
{
    private const string menuSceneName = "Menu";
    private const string arenaMark = "Map";
    private const string lanAddressKey = "LANAddress";
    private const int storeTab = 3;
    private const float loadDelay = 0.5f;
    private const string serverUnavailable = "Server Unavailable";
    private const string tryAgain = "Please try again";

    /// <summary>Raised when no server accepted the player, with a title and a description to show.</summary>
    public static event Action<string, string>? onFindMatchError;

    /// <summary>A match is about to be loaded.</summary>
    public static event Action? onLoadGame;

    private static bool _initialized;

    /// <summary>From a play command until the menu is back: a second command would void the ticket of the first.</summary>
    private static bool _leavingMenu;

    /// <summary>The address or name of the host to join; empty for a host on this computer. Setting an invalid one does nothing.</summary>
    public static string lanAddress
    {
        get => StoredSettings.GetString(lanAddressKey);
        set
        {
            if (value == "" || IsAddress(value))
                StoredSettings.Set(lanAddressKey, value);
        }
    }

    /// <summary>Binds MenuVariables and MenuEvents to the account and the matchmaker. A second call does nothing.</summary>
    public static void Initialize()
    {
        if (_initialized || menuVariables is not { } variables)
            return;
        _initialized = true;
        var events = EventListAsset.eventLists[MenuEvents.listName]?.events;
        ChestVariables.Initialize(variables, events);
        StarterPackVariables.Initialize(variables, events);
        GamesList.Initialize(variables);
        HelpLinks.Initialize(events);
        Scenes.onLoaded += SceneLoaded;
        Scenes.onNotFound += OnSceneNotFound;
        Set(MenuVariables.allowRestorePurchases, false);
    }

    /// <summary>Offers the starter pack of the player's tier, once a login and not soon after it. False if it does not.</summary>
    public static bool CheckShowTierStarterPack() => StarterPackVariables.CheckShow();

    /// <summary>Accepts addresses such as 192.168.1.5 and names such as localhost.</summary>
    public static bool IsAddress(string text) => Uri.CheckHostName(text) != UriHostNameType.Unknown;

    // Into a match.

    /// <summary>Joins the best server there is, or begins the training while the tutorial has a message. Does nothing before the first login.</summary>
    public static void PlayGame()
    {
        if (Tutorial.Tutorial.instanceTutorialScene is { Length: > 0 } training && Tutorial.Tutorial.currentInstanceMessage is not null)
            PlayTutorial(training);
        else if (SocialUserTankUpgradeProgressCollection.matchmakingSettings != null && BeginToLeave())
            Matchmaker.GetBestTicket(OnGetTicket, OnGetTicketFailed, GamesList.selectedRegion);
    }

    /// <summary>Does nothing when the friend has left the server meanwhile.</summary>
    public static void JoinFriendsGame(SocialUserFriend friend)
    {
        if (Matchmaker.games.TryGetValue(friend.gameId ?? "", out var game))
            JoinGame(game);
    }

    internal static void JoinGame(Matchmaker.Game game)
    {
        if (BeginToLeave())
            game.GetTicket(OnGetTicket, OnGetTicketFailed);
    }

    /// <summary>Opens a match in this process, for the player and whoever comes over the local network.</summary>
    public static void HostGame()
    {
        if (BeginToLeave())
            StartHost(NetworkTransportManagerConfiguration.GetLocalHostConfiguration(), Arenas.first);
    }

    /// <summary>Begins the training of the running tutorial.</summary>
    public static void PlayTutorial() => PlayTutorial(Tutorial.Tutorial.instanceTutorialScene);

    /// <summary>Begins a training that nobody else can join.</summary>
    /// <param name="sceneName">The arena; the first one if empty.</param>
    public static void PlayTutorial(string? sceneName)
    {
        if (BeginToLeave())
            StartHost(NetworkTransportManagerConfiguration.GetTrainingConfiguration(), sceneName);
    }

    private static void StartHost(NetworkTransportManagerConfiguration configuration, string? sceneName)
    {
        SkirmoraServerVars.InitializeHostVars(); // drops the variables of the previous server
        StartGame(configuration, sceneName);
    }

    public static void JoinLANGame()
    {
        if (!BeginToLeave())
            return;
        var configuration =
            lanAddress == ""
                ? NetworkTransportManagerConfiguration.GetLocalClientConfiguration()
                : NetworkTransportManagerConfiguration.GetLocalClientConfiguration(lanAddress);
        StartGame(configuration, Arenas.first);
    }

    /// <summary>False while an earlier command is under way, and in a match.</summary>
    private static bool BeginToLeave()
    {
        if (_leavingMenu || menuVariables?.boolVariables[MenuVariables.inGame] is { value: true })
            return false;
        _leavingMenu = true;
        LoadingScreen.Show();
        return true;
    }

    /// <summary>The menu is open, so players may leave it again.</summary>
    internal static void OnMenuOpened()
    {
        _leavingMenu = false;
        LoadingScreen.Hide();
    }

    private static void StartGame(NetworkTransportManagerConfiguration configuration, string? sceneName)
    {
        NetworkTransportManager.configuration = configuration;
        Events.Raise(onLoadGame);
        RoutineHelper.StartRoutineOnInstance(LoadGame(sceneName));
    }

    /// <summary>Loads an arena, which in turn loads the other scenes of a match.</summary>
    public static Steps LoadGame(string? sceneName)
    {
        yield return Wait.Seconds(loadDelay);
        Scenes.Load(string.IsNullOrEmpty(sceneName) ? Arenas.first : sceneName);
    }

    /// <summary>Makes the arena the active scene, so that new objects are created in it.</summary>
    private static void SceneLoaded(Scene scene)
    {
        if (scene.name.Contains(arenaMark, StringComparison.Ordinal))
            Scenes.active = scene;
    }

    private static void OnSceneNotFound(string scene)
    {
        if (_leavingMenu)
            OnGetTicketFailed(serverUnavailable);
    }

    /// <summary>Joins the server of a ticket. Without a map it runs the first arena.</summary>
    public static void OnGetTicket(Matchmaker.Ticket ticket)
    {
        var server = NetworkTransportManagerConfiguration.GetClientConfiguration(ticket.port, ticket.ipV4, ticket.ipV6, ticket.ticket);
        if (server.valid && (string.IsNullOrEmpty(ticket.map) || Arenas.Has(ticket.map)))
            StartGame(server, ticket.map);
        else
            OnGetTicketFailed(serverUnavailable);
    }

    /// <summary>Matchmaking failed: reports why, and uncovers the menu.</summary>
    public static void OnGetTicketFailed(string? error)
    {
        if (string.IsNullOrEmpty(error))
            error = serverUnavailable;
        Events.Raise(onFindMatchError, error, tryAgain);
        Engine.Analytics.Send("Get_Ticket_Error", new Dictionary<string, object> { ["Error"] = error });
        OnMenuOpened();
    }

    // Back to the menu.

    /// <summary>The only way back to the menu. The scenes change in the next frame, so repeated calls do no harm.</summary>
    public static void LoadMenu()
    {
        LoadingScreen.Show();
        Scenes.Load(menuSceneName);
    }

    // For the screens.

    public static void OpenStore() => Set(MenuVariables.selectedTab, storeTab);

    /// <summary>Closes the windows that are bound to variables: they would still be open in the next scene.</summary>
    public static void CloseWindows()
    {
        Set(MenuVariables.viewingAvailableGames, false);
        Set(MenuVariables.startPackPopupVisible, false);
    }

    public static void SetTopBarVisible(bool visible) => Set(MenuVariables.topBarVisible, visible);

    internal static void Set(VariableName<BoolVariable> variable, bool value) => menuVariables?.Set(variable, value);

    internal static void Set(VariableName<IntVariable> variable, int value) => menuVariables?.Set(variable, value);

    private static GlobalVariableCollection? menuVariables => GlobalVariableCollection.variableCollections[nameof(MenuVariables)];
}
