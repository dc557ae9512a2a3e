using Game;

namespace Tests.OfTanks;

public sealed class AimLineTests : EngineTest
{
    /// <summary>A muzzle 0.8 above the floor, dots every unit, and a wall across the third.</summary>
    [TestCase(Layers.wall, -1.5f, 2)]
    [TestCase(Layers.wall, -0.5f, 4, TestName = "Shots fly over a lower wall")]
    [TestCase(Layers.block, 0, 2)]
    [TestCase(Layers.pit, 0, 4)]
    public void DotsEndWhereTheShotWould(int layer, float wallTop, int dots)
    {
        var line = new SceneObject("Line").AddComponent<AimLine>();
        line.transform.position = new(0, 0, -0.8f);
        line.shot = new SceneObject("Shot").AddComponent<Mine>();
        for (int i = 1; i <= 4; i++)
        {
            var dot = new SceneObject("Dot").transform;
            dot.SetParent(line.transform, keepWorld: false);
            dot.localPosition = new(0, i, 0);
        }
        var wall = new SceneObject("Wall") { layer = layer };
        wall.transform.position = new(0, 3, wallTop);
        wall.AddComponent<BoxCollider>().size = new(2, 1);
        RunFrames();
        Assert.That(Enumerable.Range(0, 4).Count(i => line.transform.GetChild(i).sceneObject.activeSelf), Is.EqualTo(dots));
        wall.transform.position = new(9, 9, 0);
        RunFrames();
        Assert.That(line.transform.GetChild(3).sceneObject.activeSelf, Is.True);
    }
}
