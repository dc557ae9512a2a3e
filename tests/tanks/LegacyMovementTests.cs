using System.Numerics;
using Game;
using Game.Depracated;
using TankMovement = Game.Depracated.TankMovement;

namespace Tests.OfTanks;

/// <summary>Heights are negative above the floor.</summary>
public class LegacyMovementTests : EngineTest
{
    private TankMovement _tank = null!;

    [SetUp]
    public void PutATankOnAFloor()
    {
        Put(Layers.floor, new(0, 0, -1), new(20, 20));
        _tank = new SceneObject("Tank").AddComponent<TankMovement>();
        _tank.radius = 1;
        _tank.stepUpHeight = 0.3f;
        _tank.stepDownHeight = 0.2f;
    }

    private static void Put(int layer, Vector3 place, Vector2 size)
    {
        var thing = new SceneObject("Thing") { layer = layer };
        thing.transform.position = place;
        thing.AddComponent<BoxCollider>().size = size;
    }

    [TestCase(-1.1f, TankMovementState.Grounded, -1, TestName = "It steps down")]
    [TestCase(-1.5f, TankMovementState.Airborn, -1.5f, TestName = "It goes over an edge")]
    public void ItStaysOnTheFloorOrFalls(float height, TankMovementState state, float newHeight)
    {
        _tank.transform.position = new(0, 0, height);
        _tank.UpdateVerticalPosition();
        Assert.That((_tank.state, _tank.transform.position.Z), Is.EqualTo((state, newHeight)));
    }

    [TestCase(Layers.wall, -1.2f, 2, TestName = "It drives over a low step")]
    [TestCase(Layers.wall, -1.4f, 0, TestName = "A wall stops it")]
    [TestCase(Layers.block, -1.2f, 0, TestName = "Blocks always stop it")]
    [TestCase(Layers.gate, -1.4f, 2, TestName = "It knows no gates")]
    public void StepsStopItWhenTheyAreTooHigh(int layer, float height, float y)
    {
        _tank.transform.position = new(0, 0, -1);
        Put(layer, new(0, 2, height), new(20, 1));
        _tank.Move(new(0, 2));
        Assert.That(_tank.transform.position.Y, Is.EqualTo(y));
    }
}
