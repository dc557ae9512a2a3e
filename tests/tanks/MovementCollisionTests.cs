using System.Numerics;
using Game;

namespace Tests.OfTanks;

public class MovementCollisionTests : EngineTest
{
    private TankMovementCollision _tank = null!;

    [SetUp]
    public void PutATankBelowAWall()
    {
        var wall = new SceneObject("Wall") { layer = Layers.wall };
        wall.transform.position = new(0, 3, 0);
        wall.AddComponent<BoxCollider>().size = new(20, 2);
        _tank = new SceneObject("Tank").AddComponent<TankMovementCollision>();
        _tank.radius = 1;
        _tank.transform.position = new(0, 0.95f, -0.5f);
    }

    [TestCase(0, -1, 0, -0.05f, TestName = "Away from a wall")]
    [TestCase(1, 0, 1, 0.95f, TestName = "Along a wall")]
    [TestCase(0, 1, 0, 0.95f, TestName = "Straight at a wall: the tank stands still")]
    [TestCase(1, 1, 1.364f, 0.95f, TestName = "At a slant: along the wall, less the gap to it")]
    public void ATankSlidesAlongAWall(float x, float y, float toX, float toY)
    {
        _tank.Move(new(x, y));
        Assert.That(
            Vector3.Distance(_tank.transform.position, new(toX, toY, -0.5f)),
            Is.LessThan(0.001),
            _tank.transform.position.ToString()
        );
    }

    [Test]
    public void ACornerStopsTheTank()
    {
        var side = new SceneObject("Side") { layer = Layers.wall };
        side.transform.position = new(2.05f, 0, 0);
        side.AddComponent<BoxCollider>().size = new(2, 20);
        _tank.Move(new(0.5f, 0.5f));
        Assert.That(_tank.transform.position, Is.EqualTo(new Vector3(0, 0.95f, -0.5f)));
    }

    [Test]
    public void ConveyorBeltsAddUpWithinAFrame()
    {
        foreach (var belt in new Vector2[] { new(1, 0), new(0, 2), new(1, 1) })
            _tank.AddFloorMovement(belt);
        Assert.That(_tank.floorMovementThisFrame, Is.EqualTo(new Vector2(2, 3)));
        _tank.Clear();
        Assert.That(_tank.floorMovementThisFrame, Is.EqualTo(Vector2.Zero));
    }
}
