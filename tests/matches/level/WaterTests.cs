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
        [new(0, 0), new(4, 0), new(4, 0.3f), new(0.5f, 0.3f), new(0.5f, 4), new(0, 4)], // a canal, whose foam would lie on land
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

    [TestCase("[(0, 0) (4, 4) (4, 0) (0, 4)]", "the outline crosses or touches itself, or has a corner twice")]
    [TestCase("[(0, 0) (4, 0) (4, 4) (0, 0)]", "the outline crosses or touches itself, or has a corner twice")]
    [TestCase("[(0, 0) (4, 0) (2, 0.01)]", "the outline is too thin")]
    [TestCase(
        "[(0, 0) (4, 0) (4, 4)]\n    + PitWater  waterMeshGenerator={maximumTriangleArea=0}",
        "maximumTriangleArea is 0.01 or more",
        4
    )]
    [TestCase("[(0, 0) (4, 0)]", "an outline needs 3 corners or more")]
    [TestCase("[(0, 0) (4, 0) (4, 4000)]", "the corner at (4, 4000) is farther than 1000 units from the middle")]
    public void AnOutlineWithoutWaterIsAMistake(string path, string mistake, int line = 3)
    {
        var content = TestSheets.Read(
            "template Pond\n  + PolygonCollider  path=[(0, 0) (4, 0) (4, 4)]\n  + PitWater",
            "scene Park\n  Puddle : Pond\n    + PolygonCollider  path=" + path
        );
        Assert.That(content.errors.ToList().Select(static error => error.ToString()), Is.EqualTo(new[] { $"2.sheet:{line}:5: {mistake}" }));
    }

    [Test]
    public void ASmoothShoreMayHaveCloseCorners() =>
        TestSheets.ReadCorrect(
            "scene Park\n  Pond\n    + PolygonCollider  path=[(0, 0) (4, 0) (4, 3.99) (3.995, 3.995) (3.99, 4) (0, 4)]\n    + PitWater"
        );

    [TestCase(5, 5, 5), TestCase(3, 5, 3), TestCase(0, 5, 0), TestCase(-4, 5, 0)]
    public void TheDistanceToTheShoreIsZeroOnLand(float x, float y, float distance) =>
        Assert.That(WaterMeshGenerator.GetDistanceToPerimeter(_square, new(x, y)), Is.EqualTo(distance).Within(0.001));
}
