/// <summary>What a build of the game is: the backend's title that it belongs to, and its version.</summary>
public sealed class BuildSettings : Asset
{
    public const string buildSettingsPath = "BuildSettings";

    public string playfabTitleId = "";

    /// <summary>Players only meet on servers of the same version.</summary>
    public string serverCompatabilityVersion = "";

    private static BuildSettings? _settings;

    static BuildSettings() => Resources.onOpened += static () => _settings = null;

    /// <summary>Looked for again while it is missing.</summary>
    public static BuildSettings? settings => _settings ??= Resources.Load<BuildSettings>(buildSettingsPath);
}
