using BackendPlatform.Server;

namespace Game;

/// <summary>Starts a dedicated server: registers it at the backend, reads the match variables, and loads the arena.</summary>
public sealed class ServerLoader : Component
{
    protected override void OnStart() => BackendServerAPI.StartServer(OnServerStarted);

    private static void OnServerStarted(string lobbyId) => BackendServerAPI.GetTitleData(OnReceivedTitleData);

    private static void OnReceivedTitleData(Dictionary<string, string> data)
    {
        SkirmoraServerVars.InitializeServerVars(data);
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(
            ServerSettingsData.ServerHostPort
        ) with
        {
            refusesOtherMachines = ServerSettingsData.Private,
        };
        Scenes.Load(ServerSettingsData.Map!);
    }
}
