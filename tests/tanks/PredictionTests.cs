using System.Numerics;
using Game;

namespace Tests.OfTanks;

public class PredictionTests
{
    [Test]
    public void TheOwnTankMovesInTheFrameOfTheInput()
    {
        using var match = new TankMatch(clients: 3, delay: 0.075, jitter: 0.02, loss: 0.02f);
        foreach (var client in match.clients)
            client.Run(static () => Driver.instance.move = Vector2.UnitY);
        match.Advance(frames: 1);
        Assert.That(
            match.clients.Select(static client => client.Run(static () => Driver.tank!.localPosition.Y)),
            Is.All.GreaterThan(0.001),
            "treads, wheels, legs"
        );
    }

    [Test]
    public void TheOwnTankDrivesOnDuringAShortConnectionLoss()
    {
        using var match = new TankMatch(clients: 1, delay: 0.05, tank: "Tank_Legs");
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitX);
        match.relay.loss = 1;
        match.Advance(seconds: 0.5);
        var place = match.clients[0].Run(static () => Driver.tank!.localPosition.X);
        match.relay.loss = 0;
        match.Advance(seconds: 2);
        Assert.That(place, Is.GreaterThan(-3 + 0.2 * 6));
        Assert.That(match.clients[0].Run(static () => TankPrediction.positionAdjustmentCount), Is.Zero);
    }

    /// <summary>The second loss comes ever later, so that at some point it hits the retransmit of the first.</summary>
    [Test]
    public void TwoLostPacketsInARowDropNoInput()
    {
        using var match = new TankMatch(clients: 1, delay: 0.1); // as strict as 0.08 at a player's higher frame rate
        for (int framesBetween = 0; framesBetween < 25; framesBetween++)
            foreach (int frames in (int[])[framesBetween, 50])
            {
                match.relay.loss = 1;
                match.Advance(frames: 1);
                match.relay.loss = 0;
                match.Advance(frames);
            }
        Assert.That(match.clients[0].Run(static () => TankPrediction.droppedInputCount), Is.Zero);
    }

    /// <summary>Keys held before the spawn reach the server late.</summary>
    [Test]
    public void HeldKeysCauseNoJumpWhenLeavingTheCapsule()
    {
        const float longestStep = 6 / 50f + 0.001f;
        using var match = new TankMatch(clients: 1, delay: 0.15, tank: "Tank_Legs");
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitX);
        match.Destroy(number: 1, killer: 0);
        match.Advance(seconds: 1);
        match.server.Run(static () =>
        {
            TankMatch.GetPlayer(1).SpawnTank(20, 0, force: true);
        });
        match.Advance(seconds: 1);
        float place = 20,
            next = 0;
        for (int i = 0; i < 75; i++, place = next)
        {
            match.Advance(frames: 1);
            next = match.clients[0].Run(static () => Driver.tank!.localPosition.X);
            Assert.That(next - place, Is.InRange(-0.01f, longestStep));
        }
        Assert.That(place, Is.GreaterThan(25));
    }

    /// <summary>150 ms round trip, 20 ms jitter, 2 % loss.</summary>
    [Test]
    public void PredictionAgreesWithTheServer()
    {
        using var match = new TankMatch(clients: 3, delay: 0.075, jitter: 0.02, loss: 0.02f);
        foreach (var client in match.clients)
            client.Run(static () => Driver.instance.roams = 10);
        match.Advance(seconds: 60);
        foreach (var client in match.clients)
            client.Run(static () => (Driver.instance.roams, Driver.instance.move) = (0, default));
        match.Advance(seconds: 2);

        for (int i = 0; i < 3; i++)
        {
            var (x, y) = match.server.Run(
                i + 1,
                static number => (TankMatch.GetTank(number).localPosition.X, TankMatch.GetTank(number).localPosition.Y)
            );
            foreach (var client in match.clients)
                Assert.That(
                    client.Run(
                        (i + 1, x, y),
                        static there => Vector2.Distance(new(there.x, there.y), TankMatch.GetTank(there.Item1).localPosition)
                    ),
                    Is.LessThan(client == match.clients[i] ? 0.001 : 0.03)
                );
            Assert.That(match.clients[i].Run(static () => TankPrediction.positionAdjustmentCount), Is.LessThanOrEqualTo(1));
        }
    }

    [Test]
    public void ABuffThatChangesTheSpeedCausesNoCorrection()
    {
        const string dash = "asset Dash : TankBuff  maxVelocity={type=Multiply buffValue=1.6}  duration=0.5";
        using var match = new TankMatch(clients: 1, delay: 0.065, jitter: 0.02, more: dash, tank: "Tank_Legs");
        match.clientFrames = 2;
        float place = match.clients[0].Run(static () => Driver.tank!.localPosition.X),
            longestStep = 0;
        for (int i = 0; i < 8; i++)
        {
            match.clients[0].Run(i % 2 == 0, static right => Driver.instance.move = right ? Vector2.UnitX : -Vector2.UnitX);
            for (int frame = 0; frame < 80; frame++)
            {
                match.relay.loss = frame < 40 ? 0.02f : 0; // what tells of the buff would come too late, if it had to be sent again
                if (frame == 40) // at full speed
                    match.server.Run(static () =>
                    {
                        var tank = TankMatch.GetTank(1);
                        tank.StartRoutine(ActInFrame(() => tank.AddBuff(Resources.Load<TankBuff>("Dash")!)));
                    });
                match.Advance(frames: 1);
                float next = match.clients[0].Run(static () => Driver.tank!.localPosition.X);
                longestStep = MathF.Max(longestStep, MathF.Abs(next - place));
                place = next;
            }
        }
        Assert.That(longestStep, Is.LessThan(1.6f * 6 / 50 + 0.05f), "nor does the tank jump");
        Assert.That(match.clients[0].Run(static () => TankPrediction.largestPositionAdjustment), Is.LessThan(0.1f));
    }

    /// <summary>The tank pushes against one obstacle after the other until it breaks or opens.</summary>
    [TestCase("DestructibleBarrier  damageDelay=0.05  destructibleBarrierStates=[{}]")]
    [TestCase("Door  defaultOpen=false  doorTransform=Leaf  doorDuration=0.31")]
    public void AWayThatBecomesFreeCausesNoCorrection(string kind)
    {
        string template = $"""
            template Obstacle  layer={Layers.barrier}
              + BoxCollider  size=(1, 3)
              + {kind}
              Leaf
            """;
        const string obstacles = "  0 : Obstacle  position=(0, 0)\n  1 : Obstacle  position=(4, 0)\n  2 : Obstacle  position=(8, 0)\n";
        using var match = new TankMatch(1, delay: 0.065, jitter: 0.02, loss: 0.02f, more: template, tank: "Tank_Legs", arena: obstacles);
        match.clientFrames = 2;
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitX);
        float longestStep = 0;
        for (int i = 0; i < 3; i++)
        {
            longestStep = MathF.Max(longestStep, DriveAndMeasure(match, seconds: 1.5f));
            match.server.Run(
                $"{i}",
                static name =>
                {
                    var found = new List<TriggerableStaticObject>();
                    Scenes.FindAll(found);
                    var obstacle = found.Single(obstacle => obstacle.sceneObject.name == name);
                    if (obstacle is Door door)
                        door.StartRoutine(ActInFrame(() => door.Activate(default)));
                    else
                        obstacle.StartRoutine(ActInFrame(() => ((DestructibleStaticObject)obstacle).Destroy(default)));
                }
            );
        }
        longestStep = MathF.Max(longestStep, DriveAndMeasure(match, seconds: 1.5f));
        Assert.That(longestStep, Is.LessThan(6f / 50 + 0.05f), "nor does the tank jump");
        Assert.That(match.clients[0].Run(static () => Driver.tank!.localPosition.X), Is.GreaterThan(9));
        Assert.That(match.clients[0].Run(static () => TankPrediction.largestPositionAdjustment), Is.LessThan(0.05f));
    }

    /// <summary>Returns the own tank's longest way between two frames.</summary>
    private static float DriveAndMeasure(TankMatch match, float seconds)
    {
        float place = match.clients[0].Run(static () => Driver.tank!.localPosition.X),
            longestStep = 0;
        for (int frame = 0; frame < seconds * 50; frame++)
        {
            match.Advance(frames: 1);
            float next = match.clients[0].Run(static () => Driver.tank!.localPosition.X);
            longestStep = MathF.Max(longestStep, MathF.Abs(next - place));
            place = next;
        }
        return longestStep;
    }

    /// <summary>Acts as the game does, so that the message leaves in the same frame.</summary>
    private static Steps ActInFrame(Action action)
    {
        yield return Wait.Frame;
        action();
    }

    /// <summary>The silence is longer than the owner's input buffer.</summary>
    [Test]
    public void PredictionPausesWhileTheServerIsSilent()
    {
        using var match = new TankMatch(clients: 1);
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitY);
        match.Advance(frames: 5);
        Peer.Step(2, 50, match.clients[0]);
        Assert.That(match.clients[0].Run(static () => Driver.tank!.localPosition.Y), Is.InRange(1.5, 4));
        match.clients[0].Run(static () => Driver.instance.move = default);
        match.Advance(seconds: 2);
        float y = match.server.Run(static () => TankMatch.GetTank(1).localPosition.Y);
        Assert.That(match.clients[0].Run(static () => Driver.tank!.localPosition.Y), Is.EqualTo(y).Within(0.001));
    }
}
