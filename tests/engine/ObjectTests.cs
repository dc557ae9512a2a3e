/*
 * Covers the life of scene objects: creation, activation, destruction, copying and reparenting.
 * The lifecycle tests build small trees from sheet text or with Make, and compare the logged
 * callbacks with an expected order. Destroying takes effect at once for comparisons and queries,
 * while the callbacks follow in the next frame that runs, so these tests check both before and
 * after RunFramesAndTakeLog. The copy tests use Part, Record and Wheel, whose fields show what is
 * duplicated, relinked or shared. The last tests check transform arithmetic.
 */
using System.Numerics;

namespace Tests.OfEngine;

public sealed class ObjectTests : CallbackLogTest
{
    private const string tank = """
        template Tank
          + CallbackRecorder
          Turret
            + CallbackRecorder
            Flash  active=false
              + CallbackRecorder
          Tracks
            + CallbackRecorder
        """;

    [Test]
    public void ParentsAreCreatedBeforeTheirChildrenAndThenEnabled()
    {
        var copy = SceneObject.Copy(TestSheets.ReadCorrect(tank).Load<CallbackRecorder>("Tank")!);
        // Creation goes through the whole tree, parents first, before anything is enabled. Flash
        // is inactive, so it is created but not enabled.
        Assert.That(TakeLog(), Is.EqualTo("Tank.create Turret.create Flash.create Tracks.create Tank.enable Turret.enable Tracks.enable"));
        copy.transform.GetChild(0).GetChild(0).sceneObject.SetActive(true);
        // Starts follow the order of the tree, not that of enabling: Flash was enabled last but
        // still starts before Tracks.
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("Flash.enable Tank.start Turret.start Flash.start Tracks.start"));
    }

    [Test]
    public void TheLogNamesAComponentByItsObjectAndType() =>
        Assert.That($"{TestSheets.ReadCorrect(tank).Load<CallbackRecorder>("Tank")}", Is.EqualTo("Tank: CallbackRecorder"));

    [Test]
    public void ADestroyedObjectEqualsNullAtOnceAndGetsItsCallbacksLater()
    {
        var copy = SceneObject.Copy(TestSheets.ReadCorrect(tank).Load<CallbackRecorder>("Tank")!);
        var turret = copy.transform.GetChild(0).GetComponent<CallbackRecorder>()!;
        RunFramesAndTakeLog();
        SceneObject.Destroy(copy.sceneObject);
        // The == operator treats a destroyed object as null although the reference is not. The ?.
        // operator ignores that overload, so OrNull has to turn the object into a real null first.
        Assert.That((copy == null, turret == null, turret.IsGone(), turret.OrNull()?.name), Is.EqualTo((true, true, true, (string?)null)));
        Assert.That(TakeLog(), Is.Empty);
        Assert.That(
            RunFramesAndTakeLog(),
            Is.EqualTo("Tank.disable Turret.disable Tracks.disable Tracks.remove Flash.remove Turret.remove Tank.remove")
        );
    }

    [Test]
    public void ADestroyedObjectGetsNoUpdatesAndLeavesPhysicsQueries()
    {
        var victim = Make<Actor>("Victim");
        victim.sceneObject.AddComponent<CircleCollider>();
        victim.update = victim.lateUpdate = () => LogEvent("never");
        var killer = Make<Actor>("Killer");
        killer.physicsStep = () =>
        {
            // A mask of -1 has all bits set and so covers all layers. The second query runs in the
            // same physics step, which shows that the collider leaves at once.
            LogEvent("found " + Physics.OverlapCircle(default, 1, -1, new Collider[1]));
            SceneObject.Destroy(victim.sceneObject);
            LogEvent("found " + Physics.OverlapCircle(default, 1, -1, new Collider[1]));
        };
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("found 1 found 0"));
        Assert.That(victim.GetComponent<CircleCollider>(), Is.Null);
    }

    [Test]
    public void DestroyingAComponentLeavesTheOthers()
    {
        var part = Make<CallbackRecorder>("Tank");
        var rest = part.sceneObject.AddComponent<CallbackRecorder>();
        SceneObject.Destroy(part);
        Assert.That((part == null, part!.sceneObject.GetComponent<CallbackRecorder>() == rest), Is.EqualTo((true, true)));
        TakeLog();
        // The start comes from rest, and disable and remove from the destroyed part. Both sit on
        // the same object and so log the same name.
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("Tank.start Tank.disable Tank.remove"));
        Assert.That(rest.sceneObject.components, Has.Count.EqualTo(2));
    }

    /// <summary>
    /// Starts a routine and then hides its own object, all within OnCreate. The routine runs to its
    /// first yield inside StartRoutine, and hiding the object ends it for good.
    /// </summary>
    private sealed class Shy : CallbackRecorder
    {
        protected internal override void OnCreate()
        {
            base.OnCreate();
            StartRoutine(Steps());
            sceneObject.SetActive(false);
        }

        private Steps Steps()
        {
            LogEvent("routine");
            yield return Wait.Frame;
            LogEvent("never");
        }
    }

    [Test]
    public void AnObjectMayDeactivateItselfInOnCreate()
    {
        var copy = SceneObject.Copy(TestSheets.ReadCorrect("template Shy\n  + Shy\n  Child\n    + CallbackRecorder\n").Load<Shy>("Shy")!);
        // The child is still created although its parent is already hidden, but nothing is enabled
        // or started in the two frames.
        Assert.That(RunFramesAndTakeLog(2), Is.EqualTo("Shy.create Shy.routine Child.create"));
        copy.sceneObject.SetActive(true);
        // Showing the object makes up for the enable and start calls. "never" is missing, so the
        // routine does not resume.
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("Shy.enable Child.enable Shy.start Child.start"));
        SceneObject.Destroy(copy.sceneObject);
        copy = SceneObject.Copy(TestSheets.ReadCorrect("template Shy\n  + Shy\n").Load<Shy>("Shy")!);
        SceneObject.Destroy(copy.sceneObject);
        TakeLog();
        Assert.That(RunFramesAndTakeLog(), Does.EndWith("Shy.remove"), "also of an object that never was active");
    }

    /// <summary>Pools take back objects while their parent is being deactivated.</summary>
    [Test]
    public void CallbacksMayReparentObjectsDuringDeactivation()
    {
        var pool = new SceneObject("Pool").transform;
        var tank = new SceneObject("Tank");
        foreach (var name in new[] { "a", "b", "c" })
        {
            var effect = Make<Actor>(name, tank.transform);
            effect.disable = () =>
            {
                LogEvent(name);
                // Takes the child out of the list that the deactivation is going through. All
                // three must still be reached, in order.
                effect.transform.SetParent(pool);
            };
        }
        tank.SetActive(false);
        Assert.That(TakeLog(), Is.EqualTo("a b c"));
        Assert.That(
            (pool.childCount, pool.GetChild(2).sceneObject.activeInHierarchy),
            Is.EqualTo((3, true)),
            "away from the hidden parent it is shown at once"
        );
    }

    /// <summary>
    /// An asset with a link to another asset and a record of its own, to tell shared references
    /// from copied data.
    /// </summary>
    private sealed class Wheel : Asset
    {
        public Wheel? next;
        public Record record = new();
    }

    private sealed class Record
    {
        public float[] sizes = [];
        public Part? owner;
    }

    private sealed class Part : Component
    {
        public Part? link;
        public SceneObject? place;
        public Asset? asset;
        public Record record = new();

        /// <summary>
        /// The attribute makes a private field part of what a copy takes over. _runTime lacks it
        /// and starts at 0 in the copy.
        /// </summary>
        [Authored]
        private int _number;
        public event Action? onChanged;

        private int _runTime;

        /// <summary>
        /// Lets the test read the private fields and whether the event has a listener.
        /// </summary>
        public (int, int, bool) hidden => (_number, _runTime, onChanged != null);

        public void Use()
        {
            _number = 7;
            _runTime = 7;
            onChanged += static () => { };
        }
    }

    [Test]
    public void ACopyLinksToItsOwnPartsNotToTheOriginals()
    {
        Part root = Make<Part>("Root"),
            child = Make<Part>("Child", root.transform),
            outside = Make<Part>("Outside");
        root.link = child;
        root.place = child.sceneObject;
        child.link = outside;
        child.asset = new Wheel();
        root.record = new() { sizes = [1, 2], owner = child };
        child.transform.localPosition = new(1, 2, 3);
        child.enabled = false;
        child.Use();

        var copy = SceneObject.Copy(root);
        var childCopy = copy.transform.GetChild(0).GetComponent<Part>()!;
        Assert.Multiple(() =>
        {
            // A reference to something inside the copied tree is redirected to its counterpart in
            // the copy, even when it is inside a record.
            Assert.That(copy.link, Is.SameAs(childCopy));
            Assert.That(copy.place, Is.SameAs(childCopy.sceneObject));
            Assert.That(copy.record.owner, Is.SameAs(childCopy));
            Assert.That(copy.record.sizes, Is.EqualTo(new[] { 1, 2 }).And.Not.SameAs(root.record.sizes));
            // A reference that leads out of the tree, and one to an asset, keep pointing to the
            // same object as before.
            Assert.That(childCopy.link, Is.SameAs(outside));
            Assert.That(childCopy.asset, Is.SameAs(child.asset));
            Assert.That(childCopy.hidden, Is.EqualTo((7, 0, false)), "events and run-time fields start fresh");
            Assert.That((childCopy.enabled, childCopy.transform.localPosition), Is.EqualTo((false, new Vector3(1, 2, 3))));
        });

        var part = SceneObject.Copy(child, copy.transform); // copies part of a live object, below another parent
        Assert.That((part.transform.parent, part.sceneObject.name, part.link), Is.EqualTo((copy.transform, "Child", outside)));
    }

    [Test]
    public void ACopiedAssetHasItsOwnRecords()
    {
        var content = TestSheets.ReadCorrect("asset Rim : Wheel\nasset Tyre : Wheel  next=Rim  record={sizes=[3]}\n");
        var shared = content.Load<Wheel>("Tyre")!;
        var copy = Asset.Copy(shared);
        // Changing the copy must leave the shared array at 3, which shows that the record and its
        // array were duplicated, while next still refers to the same asset.
        copy.record.sizes[0] = 4;
        Assert.That((copy.name, copy.next, shared.record.sizes[0]), Is.EqualTo(("Tyre", shared.next, 3f)));
        // The copy does not join the content, so a search finds just Rim and Tyre.
        Assert.That(content.LoadAll<Wheel>(""), Has.Count.EqualTo(2).And.No.Member(copy));
    }

    /// <summary>
    /// Stands in a field of a component and logs when it is released. It is no CallbackRecorder, so
    /// its event carries no object name.
    /// </summary>
    private sealed class Reference : IAuthoredValue
    {
        public bool Read(SheetValue value, SheetScope scope) => true;

        public void Release() => LogEvent("release");
    }

    /// <summary>
    /// Holds one Reference directly and one inside a list of records, so two releases are expected.
    /// </summary>
    private sealed class Listening : CallbackRecorder
    {
        public Reference reference = new();
        public List<Record> records = [new()];

        public sealed class Record
        {
            public Reference reference = new();
        }
    }

    [Test]
    public void AuthoredValuesAreReleasedAfterTheirOwner()
    {
        var owner = Make<Listening>("Owner");
        // Gets the disable event out of the way, so that TakeLog drops it and only the removal is
        // left to compare.
        owner.sceneObject.SetActive(false);
        SceneObject.Destroy(owner.sceneObject);
        TakeLog();
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("Owner.remove release release"));
    }

    [Test]
    public void ReparentingKeepsTheWorldPosition()
    {
        Transform tank = new SceneObject("Tank").transform,
            gun = new SceneObject("Gun").transform;
        tank.position = new(5, 0, 0);
        tank.localEuler = new(0, 0, 90);
        tank.localScale = new(2, 2, 2);
        gun.position = new(5, 4, 0);
        gun.SetParent(tank);
        // The gun is (0, 4, 0) away from the tank. Undoing the turn of 90 degrees gives (4, 0, 0),
        // and dividing by the scale of 2 gives (2, 0, 0).
        Assert.That(Vector3.Distance(gun.localPosition, new(2, 0, 0)), Is.LessThan(1e-5f));
        // Half the size under a parent of scale 2 keeps the world scale at 1.
        Assert.That(gun.localScale, Is.EqualTo(new Vector3(0.5f)));
        tank.position += Vector3.UnitX;
        Assert.That(Vector3.Distance(gun.position, new(6, 4, 0)), Is.LessThan(1e-5f));
        Assert.That(Vector3.Distance(gun.up, Vector3.UnitY), Is.LessThan(1e-5f));
        gun.SetParent(tank, keepWorld: false);
        // The gun is already below the tank, so this would close a circle. It is reported as an
        // error.
        tank.SetParent(gun);
        ExpectError("An Object Cannot Stand Below Itself");
    }

    [Test]
    public void EulerAnglesRotateAboutZThenXThenY()
    {
        var rotation = Euler.ToRotation(new(30, 40, 50));
        // Builds the same turn from single rotations about fixed axes, first z by 50, then x by
        // 30, then y by 40.
        var steps = Vector3.Transform(Vector3.UnitX, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(50)));
        steps = Vector3.Transform(steps, Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(30)));
        steps = Vector3.Transform(steps, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(40)));
        Assert.That(Vector3.Distance(Vector3.Transform(Vector3.UnitX, rotation), steps), Is.LessThan(1e-5f));
        // At x = 90 or 270 only a combination of y and z can be told from the rotation, so those
        // cases use z = 0. The values 350 and 270 show that angles come back as positive numbers
        // rather than as -10 or -90.
        foreach (var degrees in new Vector3[] { new(30, 40, 50), new(350, 10, 200), new(90, 70, 0), new(270, 70, 0) })
            Assert.That(Vector3.Distance(Euler.FromRotation(Euler.ToRotation(degrees)), degrees), Is.LessThan(0.05f), $"{degrees}");
    }
}
