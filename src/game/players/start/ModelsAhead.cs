namespace Game;

/// <summary>Works out the models that the menu begins with, on all processors at once, while the first picture is still shown.</summary>
public sealed class ModelsAhead : Component
{
    public Transform[] templates = [];

    protected override void OnCreate()
    {
        if (Platform.graphics is null) return;
        var renderers = new List<MeshRenderer>();
        foreach (var template in templates) template.sceneObject.GetComponentsBelow(renderers);
        Settings.Tank.SelectFirst();
        Settings.Tank.selectedSettings?.GetWeaponCollection(level: 0, upgradeLevel: 0).avatarTemplate.GetComponentsBelow(renderers);
        foreach (var mesh in renderers.Select(static renderer => renderer.mesh).OfType<Mesh>().Distinct())
        {
            Task.Run(mesh.Build);
            if (mesh.closeUp is { } finer) Task.Run(finer.Build);
        }
    }
}
