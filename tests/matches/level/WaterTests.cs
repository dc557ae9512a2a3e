using System.Numerics;
using Game;

namespace Tests.Level;

public sealed class WaterTests
{
    private static readonly Vector2[] _square = [new(0, 0), new(10, 0), new(10, 10), new(0, 10)];

    [Test]
    public void TheSurfaceFillsTheOutlineWithSmallTriangles()
    {
        var mesh = new WaterMeshGenerator().GetWaterMesh(_square);
        Assert.That(mesh.triangles, Has.Length.EqualTo(2), "the surface and the foam");
        float sum = 0;
        for (int i = 0; i < mesh.triangles[0].Length; i += 3)
        {
            var corners = mesh.triangles[0][i..(i + 3)].Select(corner => mesh.vertices[corner]).ToArray();
            float area = -Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Z / 2;
            Assert.That(area, Is.GreaterThan(0).And.LessThanOrEqualTo(2.001f), "clockwise, and not too large");
            sum += area;
        }
        Assert.That(sum, Is.EqualTo(100).Within(0.01));
    }

    [TestCase(5, 5, 5), TestCase(3, 5, 3), TestCase(0, 5, 0), TestCase(-4, 5, 0)]
    public void TheDistanceToTheShoreIsZeroOnLand(float x, float y, float distance) =>
        Assert.That(WaterMeshGenerator.GetDistanceToPerimeter(_square, new(x, y)), Is.EqualTo(distance).Within(0.001));
}
