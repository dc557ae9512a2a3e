using System.Numerics;
using Game;

namespace Tests.Level;

public sealed class WaterTests
{
    private static readonly Vector2[] _square = [new(0, 0), new(10, 0), new(10, 10), new(0, 10)];

    private static readonly Vector2[][] _shores =
    [
        _square,
        [new(5.68f, 5.26f), new(-3.71f, 5.88f), new(-6.57f, -0.4f), new(1.57f, -7.48f)],
        [new(3, 1), new(1, 2), new(-2, 2), new(-1, -1), new(0, -3), new(1, -2)], // too narrow for the foam
        [new(0, 0), new(15, 0), new(1, 0.2f)],
    ];

    [TestCaseSource(nameof(_shores))]
    public void TheSurfaceFillsTheOutlineWithSmallTriangles(Vector2[] shore)
    {
        var mesh = new WaterMeshGenerator().GetWaterMesh(shore);
        Assert.That(mesh.triangles, Has.Length.EqualTo(2), "the surface and the foam");
        float sum = 0;
        for (int i = 0; i < mesh.triangles[0].Length; i += 3)
        {
            var corners = mesh.triangles[0][i..(i + 3)].Select(corner => mesh.vertices[corner]).ToArray();
            float area = -Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Z / 2;
            Assert.That(area, Is.GreaterThan(-0.0001f).And.LessThanOrEqualTo(2.001f), "clockwise, and not too large");
            sum += area;
        }
        Assert.That(sum, Is.EqualTo(GetArea(shore)).Within(0.01));
    }

    private static float GetArea(Vector2[] shore) =>
        shore.Zip([.. shore[1..], shore[0]], static (corner, next) => corner.X * next.Y - corner.Y * next.X).Sum() / 2;

    [TestCase(5, 5, 5), TestCase(3, 5, 3), TestCase(0, 5, 0), TestCase(-4, 5, 0)]
    public void TheDistanceToTheShoreIsZeroOnLand(float x, float y, float distance) =>
        Assert.That(WaterMeshGenerator.GetDistanceToPerimeter(_square, new(x, y)), Is.EqualTo(distance).Within(0.001));
}
