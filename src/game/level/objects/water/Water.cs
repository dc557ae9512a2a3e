namespace Game;

/// <summary>A surface of water in the outline of its collider.</summary>
public sealed class Water : Component, IBakedShape, IAuthoredCheck
{
    public WaterMeshGenerator waterMeshGenerator = new();

    public SheetMistake? FindMistake() => PitOutline.FindMistake(this) ?? waterMeshGenerator.FindMistake(this);

    protected override void OnCreate() => this.RefreshUnlessBaked();

    public void Refresh()
    {
        if (GetComponent<MeshRenderer>() is { } renderer)
            renderer.mesh = waterMeshGenerator.GetWaterMesh(Polygon.MakeCounterClockwise(GetComponent<PolygonCollider>()!.path));
    }
}
