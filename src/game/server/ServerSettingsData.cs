/// <summary>How a dedicated server was started. The command line sets it before the first scene, and nothing changes it later.</summary>
public static class ServerSettingsData
{
#pragma warning disable IDE1006 // the names that operators know from other servers
    public static string? TitleId { get; set; }
    public static string? GameBuildVersion { get; set; }
    public static string? GameMode { get; set; }

    /// <summary>Where players find the server. Without a numeric address that is the one that the backend sees.</summary>
    public static string ServerHostV4 { get; set; } = "localhost";
    public static string ServerHostV6 { get; set; } = "";

    /// <summary>Nothing sets or reads it: players find the server by its addresses.</summary>
    public static string ServerHostDNS { get; set; } = "";
    public static int ServerHostPort { get; set; } = 7777;

    /// <summary>Only players on this machine can connect.</summary>
    public static bool Private { get; set; }
    public static string? ServerHostRegion { get; set; }

    /// <summary>The hour of the daily restart, 0 to 23 in UTC; null for none.</summary>
    public static string? ServerRestartTimeUTC { get; set; }
    public static string ServerHostName { get; set; } = "VelkardServerX";

    /// <summary>The key with which the server may speak for players. Never logged.</summary>
    public static string? TitleSecretKey { get; set; }
    public static string? LogFilePath { get; set; }
    public static string? Map { get; set; }
#pragma warning restore IDE1006
}
