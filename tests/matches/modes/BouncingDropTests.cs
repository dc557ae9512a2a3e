using System.Numerics;
using App;
using Game;

namespace Tests.OfModes;

public sealed class BouncingDropTests : EngineTest
{
    private sealed class Ball : BouncingDropEffect
    {
        public int wallBounces;
        public int floorBounces;

        protected override void OnBounceOnWall() => wallBounces++;

        protected override void OnBounceOnFloor() => floorBounces++;
    }

    [TearDown]
    public void LeaveTheMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    /// <summary>A ball of radius 0.5 beside walls that face it at x = 4.5 and x = -1.5.</summary>
    private static Ball Throw(Vector2 way, int layer = Layers.wall)
    {
        foreach (float x in (float[])[5.5f, -2.5f])
        {
            var wall = new SceneObject("Wall") { layer = layer };
            wall.transform.position = new(x, 0, 0);
            wall.AddComponent<BoxCollider>().size = new(2, 20);
        }
        var ball = new SceneObject("Ball").AddComponent<Ball>();
        ball.collisionRadius = 0.5f;
        ball.floorPadding = 0.25f;
        ball.Drop(Maths.Normalize(way), way.Length(), animationTime: 1.75f, bounces: 2, gravity: 8, bouncePercentage: 0.75f);
        return ball;
    }

    [TestCase(3, 0, 3, 0, 0)]
    [TestCase(0, 0, 0, 0, 0, TestName = "nowhere")]
    [TestCase(6, 0, 2, 0, 1, TestName = "off a wall")]
    [TestCase(4.05f, 0, 4, 0, 0, TestName = "with no way left behind the wall")]
    [TestCase(30, 0, 4, 0, 2, TestName = "between two walls")]
    public void ADropBouncesOffWalls(float way, float up, float x, float y, int bounces)
    {
        var ball = Throw(new(way, up));
        for (float time = 0; time < 1.75f; time += 0.05f)
        {
            ball.UpdateDropAnimation(time);
            Assert.That(ball.transform.position.X, Is.InRange(-1.001f, 4.001f));
        }
        Assert.That((ball.wallBounces, ball.floorBounces), Is.EqualTo((bounces, 1)));
        ball.UpdateDropAnimation(2);
        Assert.That(Vector3.Distance(ball.transform.position, new(x, y, -0.25f)), Is.LessThan(0.001f), ball.transform.position.ToString());
    }

    [Test]
    public void ADropStopsAtAPit()
    {
        var ball = Throw(new(9, 0), Layers.pit);
        ball.SnapToEndPosition();
        Assert.That(ball.transform.position.X, Is.EqualTo(4).Within(0.001f));
    }

    [Test]
    public void BrokenBarriersAndMovedGatesLeaveThePathsOfDropsAsTheyWere()
    {
        Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(2);
        var colliders = new List<Collider>();
        Scenes.FindAll(colliders, inactive: true);
        colliders.RemoveAll(static one => one.sceneObject.layer is not (Layers.barrier or Layers.explosive or Layers.gate));
        Vector2[] places = [.. colliders.Select(static one => (one.bounds.min + one.bounds.max) / 2)];
        var ball = new SceneObject("Ball").AddComponent<Ball>();
        Vector2[] ends = [.. places.SelectMany(ThrowAround)];
        foreach (var collider in colliders)
            collider.enabled = !collider.enabled;
        Assert.That(places.SelectMany(ThrowAround), Is.EqualTo(ends));
        Assert.That(places, Is.Not.Empty);

        IEnumerable<Vector2> ThrowAround(Vector2 place) =>
            from start in (float[])[0, 1, 4]
            from angle in Enumerable.Range(0, 8)
            let direction = Vector2.UnitY.OffsetDirection(angle * 45 + 10)
            select ThrowFrom(place - direction * start, direction);

        Vector2 ThrowFrom(Vector2 start, Vector2 direction)
        {
            ball.transform.position = new(start, 0);
            ball.Drop(direction, 6, animationTime: 1, bounces: 0, gravity: 0, bouncePercentage: 0);
            ball.SnapToEndPosition();
            return ball.transform.position.AsVector2();
        }
    }

    /// <summary>The first hop lasts a second and the other one 0.75.</summary>
    [TestCase(0, 0), TestCase(0.5f, 1), TestCase(1, 0), TestCase(1.375f, 0.5625f)]
    public void EachHopIsShorterAndLower(float time, float height)
    {
        var ball = Throw(new(1, 0));
        ball.UpdateDropAnimation(time);
        Assert.That(-ball.transform.position.Z, Is.EqualTo(0.25f + height).Within(0.001f));
        Assert.That(ball.transform.localScale.X, Is.EqualTo(1), "without a duration it has its full size at once");
    }
}
