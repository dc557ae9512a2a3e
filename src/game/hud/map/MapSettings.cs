namespace Game;

/// <summary>The map of an arena. Its asset has the name of the arena's scene.</summary>
public sealed class MapSettings : Asset
{
    public Texture? mapImage;

    /// <summary>The part of the world that the picture shows.</summary>
    public Rect mapArea;

    public static MapSettings? GetMapSettingsForScene(string sceneName) => Resources.Load<MapSettings>(sceneName);
}
