using Game;

namespace Tests.OfEngine;

public sealed class TriggerTests : EngineTest
{
    private const int area = Layers.area;
    private const int tank = Layers.localTank;
    private const int ghost = Layers.remoteTank;

    private int _noticed;

    [SetUp]
    public void LetTriggersDetectTanks()
    {
        _noticed = Physics.meets[area];
        Physics.meets[area] = Layers.Mask(tank);
    }

    [TearDown]
    public void RestoreTriggerLayers() => Physics.meets[area] = _noticed;

    [Test]
    public void ATriggerReportsCollidersThatEnterAndExit()
    {
        var zone = Make<PolygonCollider>("Zone", area);
        zone.path = [new(0, 0), new(20, 0), new(20, 20), new(10, 1), new(0, 20)]; // hollow above (10, 1)
        var guard = Listen(zone);
        var first = Make<CircleCollider>("First", tank);
        var second = Make<CircleCollider>("Second", tank);
        second.transform.position = new(15, 5, 0);
        Make<CircleCollider>("Ghost", ghost).transform.position = new(5, 5, 0);

        Assert.That(MoveTo(-5, 5), Is.EqualTo("+Second"));
        Assert.That(MoveTo(5, 5), Is.EqualTo("+First"));
        Assert.That(MoveTo(6, 5), Is.Empty);
        Assert.That(MoveTo(10, 15), Is.EqualTo("-First"), "into the hollow");
        second.transform.position = default;
        Assert.That(MoveTo(10, 0.3f), Is.EqualTo("+First"), "one that jumped inside the area never left");

        first.sceneObject.layer = ghost;
        Assert.That(RunFrame(), Is.EqualTo("-First"));
        first.sceneObject.layer = tank;
        Assert.That(RunFrame(), Is.EqualTo("+First"));

        zone.enabled = false;
        zone.enabled = true;
        Assert.That(RunFrame(), Is.EqualTo("-First -Second +First +Second"), "all exits, then all enters");
        zone.sceneObject.SetActive(false);
        Assert.That(RunFrame(), Is.EqualTo("-First -Second"), "a hidden area still hears exits");
        zone.sceneObject.SetActive(true);
        SceneObject.Destroy(second.sceneObject);
        Assert.That(RunFrame(), Is.EqualTo("+First"));
        SceneObject.Destroy(first.sceneObject);
        RunFrame();
        Assert.That(guard.story, Is.EqualTo("-First"), "a destroyed one leaves");

        string MoveTo(float x, float y)
        {
            first.transform.position = new(x, y, 0);
            return RunFrame();
        }

        string RunFrame()
        {
            guard.story = "";
            RunFrames();
            return guard.story;
        }
    }

    /// <summary>Most rest in any frame, and a trigger at rest searches only after a change near it.</summary>
    [Test]
    public void TriggersKnowWhatTouchesThemWhoeverMoves()
    {
        var random = new RandomGenerator(3);
        var triggers = new List<Collider>();
        var all = new List<Collider>();
        for (int i = 0; i < 60; i++)
        {
            var made = Make<CircleCollider>($"{i}", i % 2 == 0 ? area : tank);
            made.radius = i == 0 ? 12 : random.Range(0.3f, 2);
            all.Add(made);
            if (i % 2 != 0)
                continue;
            made.isTrigger = true;
            made.sceneObject.AddComponent<Visitors>();
            triggers.Add(made);
        }
        var touching = new Collider[60];
        for (int frame = 0; frame < 300; frame++)
        {
            for (int i = 0; i < 4; i++)
            {
                var changed = all[random.Range(0, all.Count)];
                if (random.Value() < 0.2f)
                    changed.enabled = !changed.enabled;
                else
                    changed.transform.position = new(random.Range(-15f, 15f), random.Range(-15f, 15f), 0);
            }
            RunFrames();
            foreach (var trigger in triggers)
                Assert.That(
                    trigger.GetComponent<Visitors>()!.present,
                    Is.EquivalentTo(trigger.enabled ? touching[..Physics.OverlapTrigger(trigger, touching)] : []),
                    $"{trigger.name} in frame {frame}"
                );
        }
    }

    /// <summary>Those that have entered and not left.</summary>
    private sealed class Visitors : Component
    {
        public readonly List<Collider> present = [];

        protected internal override void OnColliderEnter(Collider other) => present.Add(other);

        protected internal override void OnColliderExit(Collider other) => present.Remove(other);
    }

    [Test]
    public void AColliderDestroyedByAListenerDoesNotEnter()
    {
        var listener = Listen(Make<CircleCollider>("Mine", area));
        Make<CircleCollider>("First", tank);
        var second = Make<CircleCollider>("Second", tank);
        listener.entered = () => SceneObject.Destroy(second.sceneObject);
        RunFrames(3);
        Assert.That(listener.story, Is.EqualTo("+First"));
    }

    [Test]
    public void ABodyDoesNotTriggerItself()
    {
        var body = new SceneObject("Tank");
        body.AddComponent<Body>();
        Make<CircleCollider>("Hull", tank).transform.SetParent(body.transform);
        var sight = Listen(Make<CircleCollider>("Sight", area));
        sight.transform.SetParent(body.transform);
        Make<CircleCollider>("Other", tank);
        RunFrames(2);
        Assert.That(sight.story, Is.EqualTo("+Other"));
    }

    [Test]
    public void SheetsMayNameLayers()
    {
        TestSheets.ReadCorrect(
            "asset Gate : Layer number=24\nasset Alarm : Layer number=16 meets=[Gate, 3]\nscene Yard\n  Bell layer=Alarm\n"
        );
        Scenes.Load("Yard");
        RunFrames();
        Assert.That(Scenes.active.roots[0].layer, Is.EqualTo(Layers.area));
        Assert.That(Physics.meets[Layers.area], Is.EqualTo(Layers.Mask(Layers.gate, 3)));
    }

    private static T Make<T>(string name, int layer)
        where T : Collider => new SceneObject(name) { layer = layer }.AddComponent<T>();

    private static Listener Listen(Collider trigger)
    {
        trigger.isTrigger = true;
        return trigger.sceneObject.AddComponent<Listener>();
    }

    private sealed class Listener : Component
    {
        public string story = "";
        public Action? entered;

        protected internal override void OnColliderEnter(Collider other)
        {
            LogEvent("+" + other.sceneObject.name);
            entered?.Invoke();
        }

        protected internal override void OnColliderExit(Collider other) => LogEvent("-" + other.sceneObject.name);

        private void LogEvent(string what) => story += story == "" ? what : " " + what;
    }
}
