namespace Game;

/// <summary>A surface of water in the outline of its collider.</summary>
public sealed class Water : Component, IBakedShape
{
    public WaterMeshGenerator waterMeshGenerator = new();

    protected override void OnCreate() => this.RefreshUnlessBaked();

    public void Refresh()
    {
        if (GetComponent<MeshRenderer>() is { } renderer)
            renderer.mesh = waterMeshGenerator.GetWaterMesh(Polygon.MakeCounterClockwise(GetComponent<PolygonCollider>()!.path));
    }
}
