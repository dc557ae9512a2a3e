/// <summary>The runtime calls this before Main in a program whose DOTNET_STARTUP_HOOKS names the benchmarks. Its name and place are the runtime's.</summary>
internal static class StartupHook
{
    public static void Initialize() => Engine.MainThread.Post(new Bench.StartupPlayer().Play);
}
