namespace Game;

/// <summary>
/// Stands in for the services that collect analytics: writes each event into a file of the profile. Nothing leaves the machine.
/// </summary>
public sealed class AnalyticsFile : IAttributionService, IDisposable
{
    private readonly EventFile _file;

    public AnalyticsFile(string folder)
    {
        _file = new(folder, "analytics");
        Engine.Analytics.onEvent += _file.Add;
    }

    /// <summary>Writes what is left.</summary>
    public void Dispose()
    {
        Engine.Analytics.onEvent -= _file.Add;
        _file.Dispose();
    }

    public void SetAppId(string id) => AddCall("SetAppId", id);

    public void SetLogLevel(AttributionLogLevel level) => AddCall("SetLogLevel", level.ToString());

    public void Start() => _file.Add("Attribution.Start", null);

    public void SetIdentityLinks(IReadOnlyDictionary<string, string> links) =>
        _file.Add("Attribution.SetIdentityLinks", links.ToDictionary(static link => link.Key, static link => (object)link.Value));

    private void AddCall(string call, string value) =>
        _file.Add("Attribution." + call, new Dictionary<string, object> { ["Value"] = value });
}
