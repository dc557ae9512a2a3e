namespace Engine;

/// <summary>Shared data that sheets define: settings, materials, sounds. Nobody writes to one in play.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>The resource path, folder and name; empty for a private copy.</summary>
    public string path = "";

    /// <summary>Runs when the fields are set, also on a private copy.</summary>
    protected internal virtual void OnAfterDeserialize() { }

    /// <summary>The authored fields are about to be written to a sheet.</summary>
    protected internal virtual void OnBeforeSerialize() { }

    /// <summary>A private copy that is not in Resources: records are copied deeply, references to other assets are shared.</summary>
    public static T Copy<T>(T asset)
        where T : Asset
    {
        var copy = (T)Activator.CreateInstance(asset.GetType(), nonPublic: true)!;
        FieldPlan.Of(asset.GetType()).Copy(asset, copy, CopyContext.shared);
        copy.name = asset.name;
        copy.path = "";
        copy.OnAfterDeserialize();
        return copy;
    }
}
