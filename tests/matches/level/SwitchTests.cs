/*
 * Plays out switches, gates, belts and volumes in a PlayerMatch, where a server and its clients
 * run side by side with delay and loss. A test writes an arena as sheet text on top of _templates,
 * opens the match, changes things through server.Run and lets time pass with Advance before it
 * looks at any peer. Code given to Run sees the objects of that peer, so Find and the Describe
 * methods are called inside it, and the static lambdas take outside values as an argument.
 * Activate moves an object away from its default state and Deactivate brings it back, whichever of
 * the two is on. Crate stands in for a tank on the belt and reports what moved it.
 */
using System.Globalization;
using System.Numerics;
using Game;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.Level;

public sealed class SwitchTests
{
    /// <summary>
    /// The doubled dollar sign leaves single braces to the sheet and takes double ones for C#
    /// values. Area meets LocalTank, which is how plates, belts and fields notice tanks. The leaf
    /// starts at Z -1.5, and as up is negative, that is 1.5 above the ground.
    /// </summary>
    private static readonly string _templates = $$"""
        asset Area : Layer                    number={{Layers.area}}  meets=[LocalTank]
        asset LocalTank : Layer               number={{Layers.localTank}}
        asset Zeal : TankBuff                 damageMultiplier={buffValue=1}
        asset Repair : TankBuff               health=30
        template Plate                        layer={{Layers.area}}
          + BoxCollider                       size=(2, 2)  isTrigger=true
          + PressureSwitch                    pressurePlate=Top
          Top                                 position=(0, 0, -0.1)
        template Gate                         layer={{Layers.gate}}
          + BoxCollider                       size=(4, 2)
          + Door                              doorTransform=Leaf  doorDuration=0.2  flashHighlights=[Lamp]
          Leaf                                position=(0, 0, -1.5)
          Lamp
        template Belt                         layer={{Layers.area}}
          + BoxCollider                       size=(3, 6)  isTrigger=true
          + ConveyorBelt                      inactiveSpeed=2  activeSpeed=-3
        template Field                        layer={{Layers.area}}
          + PolygonCollider                   isTrigger=true  path=[(-3, -3) (3, -3) (3, 3) (-3, 3)]
        """;

    /// <summary>
    /// Lines begin two spaces in because the text is put below an arena's first line. The plate
    /// reaches from x = 9 to 11, so a tank at x = 6 is off it and one at x = 10 is on it.
    /// </summary>
    private const string gate = """
          Gate : Gate                         position=(0, 8)
            + Door                            defaultOpen={0}  switchOnDelay=0.3  switchOffDelay={1}
          Plate : Plate                       position=(10, 0)
            + PressureSwitch                  switchOnListeners=[{triggerableObject="Gate/Door" method=Activate}]
                                              switchOffListeners=[{triggerableObject="Gate/Door" method=Deactivate}]
        """;

    /// <summary>
    /// The line break ends the last line of the arena, as a raw string has none after its text. The
    /// templates go in as a sheet of their own.
    /// </summary>
    private static PlayerMatch Open(string arena, int clients = 1, bool hosted = false, float loss = 0) =>
        new(clients, delay: 0.075, loss: loss, hosted: hosted, arena: arena + "\n", more: [("Objects.sheet", _templates)]);

    /// <summary>
    /// Replace is used because string.Format would trip over the other braces in the sheet. The
    /// invariant culture keeps the decimal point, whatever the machine's language.
    /// </summary>
    private static string GetGate(bool defaultOpen, float switchOffDelay) =>
        gate.Replace("{0}", defaultOpen ? "true" : "false").Replace("{1}", switchOffDelay.ToString(CultureInfo.InvariantCulture));

    private static T Find<T>()
        where T : Component
    {
        // Single throws if there is none or more than one, so this suits arenas with one object of
        // the type. The workshop has two doors, for example.
        var found = new List<T>();
        Scenes.FindAll(found);
        return found.Single();
    }

    private static void Spawn(int player, float x, float y) => Assert.That(GetPlayer(player).SpawnTank(x, y, force: true));

    /// <summary>
    /// Looked up anew at each call through the player's current tank, which must exist.
    /// </summary>
    private static PlayerTank GetTank(int player) => PlayerTank.GetTankForReference(GetPlayer(player).tank.tankId)!;

    private static void MoveTank(int player, float x, float y) => GetTank(player).transform.position = new(x, y, 0);

    /// <summary>Whether the gate is solid, and how high its leaf stands.</summary>
    private static (bool, float) DescribeGate()
    {
        var door = Find<Door>();
        // The leaf's height is turned positive: 1.5 for a closed gate and 0 for an open one.
        return (door.GetComponent<BoxCollider>()!.enabled, -door.doorTransform.localPosition.Z);
    }

    private static void AssertGate(PlayerMatch match, bool closed, string why)
    {
        // Checks the server as well as the clients, so a gate that is right in one place and late
        // in another fails under that peer's name.
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => DescribeGate()), Is.EqualTo((closed, closed ? 1.5f : 0)), peer.name + ": " + why);
    }

    [Test]
    public void AGateIsOpenForEveryoneWhileAPlateIsHeld()
    {
        using var match = Open(GetGate(defaultOpen: false, switchOffDelay: 1), clients: 2, loss: 0.02f);
        match.server.Run(static () => Spawn(1, 6, 0));
        match.server.Run(static () => Spawn(2, 6, 4));
        match.Advance(seconds: 1);
        AssertGate(match, closed: true, "nobody is on the plate");
        // Opening takes the delay of 0.3 and then 0.2 for the leaf, which fits into the second
        // that follows.
        match.server.Run(static () => MoveTank(1, 10, 0));
        match.Advance(seconds: 1);
        AssertGate(match, closed: false, "held");
        match.server.Run(static () => MoveTank(1, 6, 0));
        // Half a second after the release the delay of 1 is still running, so the gate must stand
        // open.
        match.Advance(seconds: 0.5);
        AssertGate(match, closed: false, "the warning");
        // Two seconds after the release, both the delay and the 0.2 seconds of closing are over.
        match.Advance(seconds: 1.5);
        AssertGate(match, closed: true, "released");
    }

    [Test]
    public void AClosingGateCrushesOnlyWhatStandsInIt()
    {
        using var match = Open(GetGate(defaultOpen: true, switchOffDelay: 0.3f), clients: 3);
        match.server.Run(static () => Spawn(1, 6, 0));
        // The gate covers x -2 to 2 and y 7 to 9. Player 2 stands in the middle of it and player 3
        // at y = 11, beyond it.
        match.server.Run(static () => Spawn(2, 0, 8));
        match.server.Run(static () => Spawn(3, 0, 11));
        match.Advance(seconds: 1);
        // This gate is open by default, so pressing the plate closes it.
        match.server.Run(static () => MoveTank(1, 10, 0));
        match.Advance(seconds: 1);
        AssertGate(match, closed: true, "held");
        Assert.That(match.server.Run(static () => (GetPlayer(2).tank.isNull, GetPlayer(3).tank.isNull)), Is.EqualTo((true, false)));
    }

    /// <summary>A plate that works two gates, a belt and a field.</summary>
    private const string workshop = """
          Shutting : Gate                     position=(0, 8)
            + Door                            switchOnDelay=0.8  switchOffDelay=0.3
          Opening : Gate                      position=(6, 8)
            + Door                            defaultOpen=false  switchOnDelay=0.3  switchOffDelay=0.8
          Belt : Belt                         position=(-10, 0)
          Field : Field                       position=(-10, 8)
            + BuffVolume                      buff=Zeal
          Plate : Plate                       position=(10, 0)
            + PressureSwitch                  switchOnListeners=[
                                                {triggerableObject=Shutting/Door method=Activate}
                                                {triggerableObject=Opening/Door method=Activate}
                                                {triggerableObject=Belt/ConveyorBelt method=Activate}
                                                {triggerableObject=Field/BuffVolume method=Activate}]
                                              switchOffListeners=[
                                                {triggerableObject=Shutting/Door method=Deactivate}
                                                {triggerableObject=Opening/Door method=Deactivate}
                                                {triggerableObject=Belt/ConveyorBelt method=Deactivate}
                                                {triggerableObject=Field/BuffVolume method=Deactivate}]
        """;

    /// <summary>What is on, whether it is solid or notices tanks, and how high the gates stand.</summary>
    private static string DescribeWorkshop()
    {
        var objects = new List<StaticActivateableObject>();
        Scenes.FindAll(objects);
        // One text for everything makes peers easy to compare, but they must also find the objects
        // in the same order. What is not a door has no height and leaves the last place empty.
        return string.Join(
            ", ",
            objects.Select(static found =>
                $"{found.sceneObject.name} {found.active} {found.GetComponent<Collider>()!.enabled} {(found as Door)?.doorTransform.localPosition.Z}"
            )
        );
    }

    private static void AssertAgreement(PlayerMatch match, string why)
    {
        // The server's state is the measure, including whether the plate itself is on.
        var expected = match.server.Run(static () => (Find<PressureSwitch>().on, DescribeWorkshop()));
        foreach (var client in match.clients)
            Assert.That(
                client.Run(static () => (Find<PressureSwitch>().on, DescribeWorkshop())),
                Is.EqualTo(expected),
                client.name + ": " + why
            );
    }

    /// <summary>The plate is pressed and released at random moments, while the second player leaves and returns.</summary>
    [TestCase(1), TestCase(2), TestCase(3)]
    public void WhoComesBackOrJoinsDuringAChangeAgreesASecondLater(int seed)
    {
        // Set before the match opens, so a failing case can be repeated from its seed.
        Random.state = (ulong)seed;
        using var match = Open(workshop, clients: 2, loss: 0.02f);
        match.server.Run(static () => Spawn(1, 6, 0));
        match.server.Run(static () => Spawn(2, 0, 0));
        match.Advance(seconds: 1);
        for (int round = 0; round < 10; round++)
        {
            for (int i = 0; i < 10; i++)
            {
                // The random values are drawn out here and passed in, as a static lambda cannot
                // capture them. Range leaves out its upper end, so this gives 0 or 1.
                match.server.Run(Random.Range(0, 2), static pressed => MoveTank(1, pressed == 1 ? 10 : 6, 0));
                match.Advance(Random.Range(0, 10));
                // At x = 90 the second tank is so far off that its player counts as gone.
                match.server.Run(Random.Range(0, 2), static away => MoveTank(2, away == 1 ? 90 : 0, 0));
                match.Advance(Random.Range(0, 10));
            }
            // Brought back before the comparison, so that its client has to catch up with whatever
            // it missed.
            match.server.Run(static () => MoveTank(2, 0, 0));
            // In one round a newcomer joins right after the changes, while delays may still be
            // running.
            if (round == 4)
                match.JoinAndWatch(1);
            match.Advance(seconds: 2);
            AssertAgreement(match, "round " + round);
        }
    }

    [TestCase(0), TestCase(0.02f)]
    public void GatesBeltsAndVolumesChangeForEveryoneTogether(float loss)
    {
        using var match = Open(workshop, clients: 2, hosted: true, loss: loss);
        match.server.Run(static () => Spawn(1, 6, 0));
        match.server.Run(static () => Spawn(2, 0, 0));
        match.Advance(seconds: 1);
        // The server is compared like any client, so a lead of its own over the others counts as a
        // difference.
        Peer[] peers = [match.server, .. match.clients];
        int longestDifference = 0;
        for (int i = 0; i < 10; i++)
        {
            // Even rounds press the plate and odd ones release it.
            match.server.Run(i % 2 == 0, static pressed => MoveTank(1, pressed ? 10 : 6, 0));
            // 100 frames are two seconds. The slower gate needs 0.8 and 0.2 seconds, so the check
            // after the loop comes a second after the last movement.
            for (int frame = 0, difference = 0; frame < 100; frame++)
            {
                match.Advance(frames: 1);
                bool agree = peers.Select(static peer => peer.Run(static () => DescribeWorkshop())).Distinct().Count() == 1;
                // Counts frames of disagreement in a row and starts again at 0 as soon as all
                // peers match.
                difference = agree ? 0 : difference + 1;
                longestDifference = Math.Max(longestDifference, difference);
            }
            AssertAgreement(match, "a second after the last change");
        }
        // Five frames are 0.1 seconds. With loss a message may come later than that, so there the
        // agreement at the end of a round is enough.
        if (loss == 0)
            Assert.That(longestDifference, Is.LessThanOrEqualTo(5), "frames of 0.02 seconds");
    }

    [TestCase(0.5f, false), TestCase(2.5f, true)]
    public void AShortStepOnAPlateCancelsALongDelay(float held, bool turnsOn)
    {
        using var match = Open(GetGate(defaultOpen: true, switchOffDelay: 0.3f), clients: 0);
        // The door is worked directly here, without the plate, so that the hold lasts exactly as
        // long as the test case says.
        match.server.Run(static () =>
        {
            Find<Door>().switchOnDelay = 2;
            Find<Door>().Activate(default);
        });
        match.Advance(seconds: held);
        match.server.Run(static () => Find<Door>().Deactivate(default));
        bool turnedOn = false;
        // Three seconds of watching outlast the delay of 2, so a change that was not cancelled
        // would be seen.
        for (int i = 0; i < 30; i++)
        {
            // Looks before time moves on. After 2.5 seconds the door is on at the first look, and
            // its off delay of 0.3 would soon end that.
            turnedOn |= match.server.Run(static () => Find<Door>().active);
            match.Advance(seconds: 0.1);
        }
        Assert.That(turnedOn, Is.EqualTo(turnsOn));
    }

    [Test]
    public void ABeltCarriesWhatStandsOnItAndTurnsRound()
    {
        // Turned by 90 degrees, the belt reaches from x = -3 to 3 and has the crate at x = 2 on
        // it. Unturned it would end at 1.5.
        using var match = Open(
            $"""
              Belt : Belt                         rotation=90
              Crate                               position=(2, 0)  layer={Layers.localTank}
                + CircleCollider                  radius=0.5
                + Level.Crate
            """,
            clients: 0
        );
        match.Advance(seconds: 0.1);
        // The belt drives along its own Y, which the rotation turns to negative X. A speed of 2
        // gives -2, and the active speed of -3 gives 3.
        Assert.That(match.server.Run(static () => Find<Crate>().TakeMovement()), Is.EqualTo("-2 0"));
        match.server.Run(static () => Find<ConveyorBelt>().Activate(default));
        match.Advance(seconds: 0.5);
        Assert.That(match.server.Run(static () => Find<Crate>().TakeMovement()), Is.EqualTo("3 0"));
        match.server.Run(static () => Find<Crate>().transform.position = new(9, 0, 0));
        match.Advance(seconds: 0.1);
        // Throws away what the crate remembered from before, so that the next reading shows what
        // happened beside the belt.
        match.server.Run(static () => Find<Crate>().TakeMovement());
        match.Advance(seconds: 0.1);
        Assert.That(match.server.Run(static () => Find<Crate>().TakeMovement()), Is.EqualTo("0 0"), "beside it");
    }

    [Test]
    public void ABuffLastsWhileTheTankIsInside()
    {
        // The field reaches 3 units from its middle, so y = -8 is outside.
        using var match = Open("  Field : Field\n    + BuffVolume  buff=Zeal");
        match.server.Run(static () => Spawn(1, 0, -8));
        match.Advance(seconds: 1);
        AssertDamage(1);
        match.server.Run(static () => MoveTank(1, 0, 0));
        match.Advance(seconds: 1);
        // Zeal adds its value of 1 to the usual multiplier of 1.
        AssertDamage(2);
        // The volume is on by default, so Activate switches it off, with the tank still inside.
        // Deactivate must give the buff back without a new entry.
        match.server.Run(static () => Find<BuffVolume>().Activate(default));
        match.Advance(seconds: 1);
        AssertDamage(1);
        match.server.Run(static () => Find<BuffVolume>().Deactivate(default));
        match.Advance(seconds: 1);
        AssertDamage(2);
        match.server.Run(static () => MoveTank(1, 0, -8));
        match.Advance(seconds: 1);
        AssertDamage(1);

        void AssertDamage(float expected) =>
            Assert.That(match.server.Run(static () => GetTank(1).stats.damageMultiplier), Is.EqualTo(expected));
    }

    /// <summary>A plate under the field switches it off, and on again when the tank has been away for long enough.</summary>
    [Test]
    public void AGiftRestsAfterItWasTaken()
    {
        using var match = Open(
            """
              Field : Field
                + BuffVolume                      buff=Repair  switchOnDelay=0.5  switchOffDelay=3
              Under : Plate
                + PressureSwitch                  switchOnListeners=[{triggerableObject=Field/BuffVolume method=Activate}]
                                                  switchOffListeners=[{triggerableObject=Field/BuffVolume method=Deactivate}]
            """
        );
        match.server.Run(static () => Spawn(1, 0, -8));
        match.Advance(seconds: 3);
        // Takes 60 of 100 and leaves 40, so one gift of 30 makes 70 and a second one 100.
        match.server.Run(static () => GetTank(1).Damage(default, 60, predicted: false));
        // A second in the field must give the health once, not again and again. The plate below
        // switches the field off after 0.5 seconds.
        Visit(70, "given");
        // Starts half a second after the tank left, while the off delay of 3 is still running, so
        // nothing is given.
        Visit(70, "resting");
        // Together with the half second at the end of the visit this is 3.5 seconds away, more
        // than the delay.
        match.Advance(seconds: 3);
        Visit(100, "given again");

        void Visit(int health, string why)
        {
            match.server.Run(static () => MoveTank(1, 0, 0));
            match.Advance(seconds: 1);
            match.server.Run(static () => MoveTank(1, 0, -8));
            // Time for the tank to be noticed outside, which also counts towards the rest before
            // the next visit.
            match.Advance(seconds: 0.5);
            Assert.That(match.server.Run(static () => GetTank(1).health), Is.EqualTo(health), why);
        }
    }

    [Test]
    public void AHotFieldHurtsEachTankAtItsPace()
    {
        using var match = Open("  Field : Field\n    + DamageVolume  damageAmount=10  damageInterval=0.5");
        match.server.Run(static () => Spawn(1, 0, -8));
        match.Advance(seconds: 3);
        match.server.Run(static () => MoveTank(1, 0, 0));
        match.Advance(seconds: 1.6);
        // 1.6 seconds hold three intervals of 0.5, so 30 of 100 are gone. A hit at the moment of
        // entry would make it 40.
        Assert.That(match.server.Run(static () => GetTank(1).health), Is.EqualTo(70));
        match.server.Run(static () => Find<DamageVolume>().Activate(default));
        // Lets a last hit land before the health is noted, as the field may take a moment to
        // switch off.
        match.Advance(seconds: 0.5);
        int left = match.server.Run(static () => GetTank(1).health);
        match.Advance(seconds: 2);
        Assert.That(match.server.Run(static () => GetTank(1).health), Is.EqualTo(left), "switched off");
    }

    [Test]
    public void AWireToNothingIsAFault()
    {
        Assert.That(new TriggerableStaticObjectReference().fault, Is.Not.Null);
        var belt = new SceneObject("Belt").AddComponent<StaticObjectWithoutMethods>();
        // The object is there but has no method of that name, and the message must say which one
        // was wanted.
        Assert.That(new TriggerableStaticObjectReference { triggerableObject = belt, method = "Activate" }.fault, Does.Contain("Activate"));
    }

    /// <summary>
    /// Declares nothing that a switch could call. The two overrides are there because the base
    /// class demands them.
    /// </summary>
    private sealed class StaticObjectWithoutMethods : TriggerableStaticObject
    {
        public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

        public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }
    }
}

/// <summary>Remembers how the floor moved it.</summary>
public sealed class Crate : FloorMovementReceiverCollision
{
    private Vector2 _movement;

    /// <summary>
    /// Replaces the value and does not add to it, so the reading does not depend on how many steps
    /// were run.
    /// </summary>
    public override void AddFloorMovement(Vector2 movement) => _movement = movement;

    public string TakeMovement()
    {
        var taken = _movement;
        // Clearing it lets a later reading tell a belt that still pushes from one that has
        // stopped.
        _movement = default;
        // Rounding removes the small errors that the belt's rotation leaves in the numbers.
        return $"{Maths.RoundToInt(taken.X)} {Maths.RoundToInt(taken.Y)}";
    }
}
