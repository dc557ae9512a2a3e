using System.Net;
using System.Net.Sockets;
using UIDesigner;

namespace Game;

/// <summary>The roads between the menu and a match, and the values that both set for the screens.</summary>
public static class MenuVariableUpdater
{
    private const string gameSceneName = "Map_02";
    private const string menuSceneName = "Menu";
    private const string arenaMark = "Map";
    private const string menuVariablesName = "MenuVariables";
    private const string lanAddressKey = "LANAddress";
    private const float loadDelay = 0.5f;
    private const string serverUnavailable = "Server Unavailable";
    private const string tryAgain = "Please try again";

    /// <summary>No server took the player: a title and a sentence to show.</summary>
    public static event Action<string, string>? onFindMatchError;

    /// <summary>Of a friend's computer in the same network; empty for another player on this one. Setting it ignores what is no address.</summary>
    public static string lanAddress
    {
        get => StoredSettings.GetString(lanAddressKey);
        set
        {
            if (value == "" || IsAddress(value))
                StoredSettings.Set(lanAddressKey, value);
        }
    }

    public static void Initialize() => Scenes.onLoaded += SceneLoaded;

    /// <summary>In the form 192.168.1.5.</summary>
    public static bool IsAddress(string text) =>
        IPAddress.TryParse(text, out var address) && address.AddressFamily == AddressFamily.InterNetwork && address.ToString() == text;

    // Into a match.

    /// <summary>Opens a match in this process, for the player and whoever comes over the local network.</summary>
    public static void HostGame()
    {
        SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>()); // not those of the server where the player was before
        Play(NetworkTransportManagerConfiguration.GetLocalHostConfiguration());
    }

    public static void JoinLANGame() =>
        Play(
            lanAddress == ""
                ? NetworkTransportManagerConfiguration.GetLocalClientConfiguration()
                : NetworkTransportManagerConfiguration.GetLocalClientConfiguration(lanAddress)
        );

    private static void Play(NetworkTransportManagerConfiguration configuration)
    {
        LoadingScreen.Show();
        NetworkTransportManager.configuration = configuration;
        RoutineHelper.StartRoutineOnInstance(LoadGame(gameSceneName));
    }

    /// <summary>The arena brings everything else along.</summary>
    public static Steps LoadGame(string? sceneName)
    {
        yield return Wait.Seconds(loadDelay);
        Scenes.Load(string.IsNullOrEmpty(sceneName) ? gameSceneName : sceneName);
    }

    /// <summary>New objects of a match belong to its arena.</summary>
    private static void SceneLoaded(Scene scene)
    {
        if (scene.name.Contains(arenaMark, StringComparison.Ordinal))
            Scenes.active = scene;
    }

    /// <summary>Nobody gave the player a place: back to the menu, with the reason if there is one.</summary>
    public static void OnGetTicketFailed(string? error)
    {
        if (string.IsNullOrEmpty(error))
            error = serverUnavailable;
        Events.Raise(onFindMatchError, error, tryAgain);
        Analytics.Send("Get_Ticket_Error", new Dictionary<string, object> { ["Error"] = error });
        LoadingScreen.Hide();
    }

    // And back.

    /// <summary>The one way back to the menu. The scenes change with the next frame, so calls in a row do no harm.</summary>
    public static void LoadMenu()
    {
        LoadingScreen.Show();
        Scenes.Load(menuSceneName);
    }

    // For the screens.

    public static void SetTopBarVisible(bool visible) => Set("topBarVisible", visible);

    internal static void Set(string name, bool value) => menuVariables?.Set(name, value);

    internal static void Set(string name, int value) => menuVariables?.Set(name, value);

    private static GlobalVariableCollection? menuVariables => GlobalVariableCollection.variableCollections[menuVariablesName];
}
