namespace App;

/// <summary>Where a backend keeps its data, beside the folder of the profiles.</summary>
internal static class BackendFolder
{
    public static string usual =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Skirmora-backend"
        );

    /// <summary>The key with which game servers on this computer report themselves.</summary>
    public static string keyFile => Path.Combine(usual, "server.key");
}
