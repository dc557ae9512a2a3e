/*
 * Applies random changes to a set of scene objects for 200 rounds and checks after each round that
 * the hierarchy and the callbacks agree. ChangeSomething makes one change; callbacks of Subject
 * call it again through Change, so changes nest inside each other. Subject tracks its own
 * lifecycle in flags, which Expect compares with the engine's state. The static list and counter
 * are shared by the subjects and are cleared before each seed's run.
 */
using System.Numerics;

namespace Tests.OfEngine;

/// <summary>Changes random objects, also from inside their own callbacks, and checks the rules of the lifecycle.</summary>
public sealed class RandomChangeTests : EngineTest
{
    private static readonly List<Subject> _alive = [];
    /// <summary>
    /// Counts the calls of Expect, those from Check included, and not callbacks alone.
    /// </summary>
    private static int _callbacks;

    private sealed class Subject : Component
    {
        private bool _created;
        private bool _active;
        private bool _removed;
        /// <summary>
        /// Stays 0 until the first update, which lets OnStart check that it comes earlier.
        /// </summary>
        private int _updateFrame;

        protected internal override void OnCreate()
        {
            Expect(!_created && !_active);
            _created = true;
            // Listed before Change runs, so that a nested change can already pick this subject.
            _alive.Add(this);
            Change();
        }

        protected internal override void OnEnable()
        {
            Expect(_created && !_active && isActive);
            // Set before Change, because a nested change may deactivate this object, and OnDisable
            // expects the flag.
            _active = true;
            Change();
        }

        protected internal override void OnStart() => Expect(_active && _updateFrame == 0);

        protected internal override void OnUpdate()
        {
            // The strict comparison allows at most one update in a frame.
            Expect(_active && isActive && _updateFrame < Time.frame);
            _updateFrame = Time.frame;
            Change();
        }

        protected internal override void OnDisable()
        {
            Expect(_active && !_removed);
            _active = false;
            Change();
        }

        protected internal override void OnRemove()
        {
            // The engine's equality must already report the component as gone, although its own
            // code is still running.
            Expect(_created && !_active && !_removed && this == null);
            _removed = true;
            _alive.Remove(this);
        }

        public void Check()
        {
            Expect(_active == isActive && !_removed);
            Expect(
                sceneObject.activeInHierarchy
                    == (sceneObject.activeSelf && (transform.parent == null || transform.parent.sceneObject.activeInHierarchy))
            );
            Expect(transform.parent != null || sceneObject.scene.roots.Contains(sceneObject));
            // The changes move objects but never rotate or scale them, so a world position is the
            // plain sum of the local positions up to the root.
            var place = Vector3.Zero;
            for (var at = transform; at != null; at = at.parent)
                place += at.localPosition;
            Expect(Vector3.Distance(transform.position, place) < 0.01f);
        }

        private static void Expect(bool rule)
        {
            _callbacks++;
            Assert.That(rule);
        }

        private static void Change()
        {
            if (Random.Value() < 0.3f)
                ChangeSomething();
        }
    }

    private static Subject Any() => _alive[Random.Range(0, _alive.Count)];

    private static void ChangeSomething()
    {
        // An empty list forces a creation, because Any needs an element to pick. The limit of 60
        // keeps nested creations from growing without end.
        if (_alive.Count == 0 || (_alive.Count < 60 && Random.Value() < 0.2f))
            new SceneObject("New").AddComponent<Subject>();
        Subject one = Any();
        switch (Random.Range(0, 9))
        {
            // With 60 or more alive, a drawn 0 fails this guard and goes to default, which flips
            // the active state as it does for 7 and 8.
            case 0 when _alive.Count < 60:
                SceneObject.Copy(one, one.transform.parent);
                break;
            case 1:
                SceneObject.Destroy(Random.Value() < 0.5f ? one : one.sceneObject);
                break;
            case 2:
                one.enabled = !one.enabled;
                break;
            case 3:
                one.transform.SetParent(null);
                break;
            case 4 or 5:
                var parent = Any().transform;
                // Gives up if the new parent is the object itself or lies below it, since that
                // would close a loop. The pattern compares references, so the walk does not end at
                // a parent that merely equals null.
                for (var at = parent; at is not null; at = at.parent)
                    if (at == one.transform)
                        return;
                one.transform.SetParent(parent, keepWorld: Random.Value() < 0.5f);
                break;
            case 6:
                one.transform.localPosition = Random.UnitSphere();
                break;
            default:
                one.sceneObject.SetActive(!one.sceneObject.activeSelf);
                break;
        }
    }

    [Test]
    public void RandomChangesKeepTheLifecycleRules([Range(1, 20)] int seed)
    {
        // Seeds the shared generator, so that a failing seed can be run again with the same
        // changes.
        Random.state = (ulong)seed;
        _alive.Clear();
        _callbacks = 0;
        for (int i = 0; i < 200; i++)
        {
            for (int change = 0; change < 5; change++)
                ChangeSomething();
            RunFrames();
            // Check only reads, so the list stays unchanged while it is walked.
            foreach (var subject in _alive)
                subject.Check();
        }
        Assert.That(_callbacks, Is.GreaterThan(1000));
        Frame.Reset();
        Assert.That(_alive, Is.Empty, "everything that was created is removed");
    }
}
