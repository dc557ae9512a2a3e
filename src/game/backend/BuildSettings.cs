/// <summary>What a build of the game is: the backend's title that it belongs to, and its version.</summary>
public sealed class BuildSettings : Asset
{
    public const string buildSettingsPath = "BuildSettings";

    public string playfabTitleId = "";

    /// <summary>Players only meet on servers of the same version.</summary>
    public string serverCompatabilityVersion = "";

    /// <summary>The id at the attribution service; empty for none.</summary>
    public string attributionId = "";

    /// <summary>The address of the page where players review games, without the game's id; empty for none.</summary>
    public string reviewPage = "";

    /// <summary>Where players find help; empty for none.</summary>
    public string helpPage = "";

    /// <summary>The e-mail address for what players want to tell; empty for none.</summary>
    public string feedbackAddress = "";

    private static BuildSettings? _settings;

    static BuildSettings() => Resources.onOpened += static () => _settings = null;

    /// <summary>Looked for again while it is missing.</summary>
    public static BuildSettings? settings => _settings ??= Resources.Load<BuildSettings>(buildSettingsPath);
}
