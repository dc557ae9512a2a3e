/// <summary>Runs before Main when DOTNET_STARTUP_HOOKS names this assembly. The runtime prescribes the type's name.</summary>
internal static class StartupHook
{
    public static void Initialize()
    {
        Environment.SetEnvironmentVariable("DOTNET_STARTUP_HOOKS", null); // the backend and the server that the game starts do not play
        Engine.MainThread.Post(new Bench.StartupPlayer().Play);
    }
}
