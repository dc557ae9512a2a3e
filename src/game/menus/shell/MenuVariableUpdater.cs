using System.Net;
using System.Net.Sockets;
using UIDesigner;

namespace Game;

/// <summary>Starts matches from the menu and returns to it, and sets the MenuVariables that screens show.</summary>
public static class MenuVariableUpdater
{
    private const string gameSceneName = "Map_02";
    private const string menuSceneName = "Menu";
    private const string arenaMark = "Map";
    private const string lanAddressKey = "LANAddress";
    private const float loadDelay = 0.5f;
    private const string serverUnavailable = "Server Unavailable";
    private const string tryAgain = "Please try again";

    /// <summary>Raised when no server accepted the player, with a title and a description to show.</summary>
    public static event Action<string, string>? onFindMatchError;

    /// <summary>The IPv4 address of the host to join; empty for a host on this computer. Setting an invalid address does nothing.</summary>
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

    /// <summary>Accepts IPv4 addresses such as 192.168.1.5.</summary>
    public static bool IsAddress(string text) =>
        IPAddress.TryParse(text, out var address) && address.AddressFamily == AddressFamily.InterNetwork && address.ToString() == text;

    // Into a match.

    /// <summary>Opens a match in this process, for the player and whoever comes over the local network.</summary>
    public static void HostGame()
    {
        SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>()); // drops the variables of the previous server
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

    /// <summary>Loads an arena, which in turn loads the other scenes of a match.</summary>
    public static Steps LoadGame(string? sceneName)
    {
        yield return Wait.Seconds(loadDelay);
        Scenes.Load(string.IsNullOrEmpty(sceneName) ? gameSceneName : sceneName);
    }

    /// <summary>Makes the arena the active scene, so that new objects are created in it.</summary>
    private static void SceneLoaded(Scene scene)
    {
        if (scene.name.Contains(arenaMark, StringComparison.Ordinal))
            Scenes.active = scene;
    }

    /// <summary>Matchmaking failed: reports why, and uncovers the menu.</summary>
    public static void OnGetTicketFailed(string? error)
    {
        if (string.IsNullOrEmpty(error))
            error = serverUnavailable;
        Events.Raise(onFindMatchError, error, tryAgain);
        Engine.Analytics.Send("Get_Ticket_Error", new Dictionary<string, object> { ["Error"] = error });
        LoadingScreen.Hide();
    }

    // Back to the menu.

    /// <summary>The only way back to the menu. The scenes change in the next frame, so repeated calls do no harm.</summary>
    public static void LoadMenu()
    {
        LoadingScreen.Show();
        Scenes.Load(menuSceneName);
    }

    // For the screens.

    public static void SetTopBarVisible(bool visible) => Set(MenuVariables.topBarVisible, visible);

    internal static void Set(VariableName<BoolVariable> variable, bool value) => menuVariables?.boolVariables[variable]?.SetValue(value);

    internal static void Set(VariableName<IntVariable> variable, int value) => menuVariables?.intVariables[variable]?.SetValue(value);

    private static GlobalVariableCollection? menuVariables => GlobalVariableCollection.variableCollections[nameof(MenuVariables)];
}
