namespace Game;

/// <summary>Draws the outline of a projectile or mine in the colour of its side, as each viewer sees it.</summary>
public abstract class SetTeamMaterial<T, U> : TankSpawnedItemNode<T, U>, ITankPlayerControllerCameraListener
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    private const float shownThroughWalls = 8; // depth comparisons of the outline
    private const float hiddenByWalls = 4;

    public MeshRenderer?[] renderers = [];

    public LinkedListNode<ITankPlayerControllerCameraListener> node { get; }

    private Material?[] _materials = []; // copies, as each item has a colour of its own

    protected SetTeamMaterial() => node = new(this);

    protected override void OnCreate()
    {
        base.OnCreate();
        _materials = new Material?[renderers.Length];
        for (int i = 0; i < renderers.Length; i++)
            if (renderers[i] is { material: { } original } renderer)
                renderer.material = _materials[i] = Asset.Copy(original);
    }

    protected override void OnRemove()
    {
        foreach (var material in _materials)
            SceneObject.Destroy(material);
    }

    public void OnActivate() => TankPlayerController.AddCameraListener(this);

    public void OnDeactivate() => TankPlayerController.RemoveCameraListener(this);

    public void OnPlayerControllerBeginRender(TankPlayerController controller)
    {
        var team = controller.player.team;
        bool isTeammate = !team.isNullReference && team == tankSpawnedItem.player.team;
        foreach (var material in _materials)
        {
            material?.SetColor(ShaderProperty.color, isTeammate ? TankPlayerTeam.teammateColor : TankPlayerTeam.enemyColor);
            material?.SetFloat(ShaderProperty.outlineDepthTest, isTeammate ? shownThroughWalls : hiddenByWalls);
        }
    }
}

/// <summary>The same for projectiles.</summary>
public sealed class SetTeamMaterial : SetTeamMaterial<Projectile, IProjectileEventListener>, IProjectileEventListener;
