namespace Game;

/// <summary>A surface of water in the outline of its collider.</summary>
public sealed class Water : Component
{
    public WaterMeshGenerator waterMeshGenerator = new();

    protected override void OnCreate()
    {
        if (Platform.graphics != null && GetComponent<MeshRenderer>() is { } renderer)
            renderer.mesh = waterMeshGenerator.GetWaterMesh(GetComponent<PolygonCollider>()!.path);
    }
}
