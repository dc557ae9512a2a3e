namespace Engine;

/// <summary>Shared data that sheets define: settings, materials, sounds. Nobody writes to one in play.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>Folder and name among the resources.</summary>
    public string path = "";

    /// <summary>Runs when the fields are set, also on a private copy.</summary>
    protected internal virtual void OnAfterDeserialize() { }
}
