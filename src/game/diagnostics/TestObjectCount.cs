namespace Game;

/// <summary>Logs how many meshes the window holds, and frees them. It uploads again what it draws next.</summary>
public sealed class TestObjectCount : Component
{
    public RectTransform button = null!;

    private const float margin = 10;
    private const float buttonWidth = 300;
    private const float buttonHeight = 100;

    protected override void OnUpdate() => ScreenPixels.Place(button, margin, margin, buttonWidth, buttonHeight);

    /// <summary>Called by the button.</summary>
    public void FreeMeshes()
    {
        var meshes = Resources.LoadAll<Mesh>().FindAll(static mesh => mesh.isUploaded);
        Log.Info("Meshes: " + meshes.Count);
        meshes.ForEach(static mesh => mesh.FreeUpload());
    }
}
