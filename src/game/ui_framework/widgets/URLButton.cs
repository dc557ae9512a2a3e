namespace Game;

/// <summary>Opens a page outside the game. Without an address it is hidden.</summary>
public sealed class URLButton : Button
{
    /// <summary>Empty for the game's help page.</summary>
    public string url = "";

    private string address => url != "" ? url : BuildSettings.settings?.helpPage ?? "";

    protected override void OnCreate()
    {
        base.OnCreate();
        if (address == "")
            sceneObject.SetActive(false);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        Platform.OpenLink(address);
    }
}
