using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Raises OnColliderEnter and OnColliderExit, by comparing the contacts of all triggers with those of the last frame. A trigger searches
/// only when it has moved, or something that it detects has moved near it.
/// </summary>
internal static class Triggers
{
    /// <param name="activations">Sum of both colliders' counts, which differs after either was switched off and on.</param>
    private readonly record struct Contact(Collider trigger, Collider other, int activations)
    {
        public bool isTold { get; init; }

        public bool isOver => trigger.slot < 0 || other.slot < 0 || activations != trigger.activation + other.activation;
    }

    /// <summary>Has all that a trigger at rest needs, because reading hundreds of colliders each frame would be slow.</summary>
    private struct Watch
    {
        public Collider trigger;
        public int creation;
        public int layer;
        public ColliderGrid.Cells cells;
        public bool mustSearch;
    }

    private static readonly List<Watch> _active = []; // in the order of their creation, and so are the contacts
    private static List<Contact> _before = [];
    private static List<Contact> _now = [];

    public static void Add(Collider trigger) =>
        _active.Insert(
            FindPlace(trigger),
            new()
            {
                trigger = trigger,
                creation = trigger.creation,
                mustSearch = true,
            }
        );

    public static void Remove(Collider trigger) => _active.RemoveAt(FindPlace(trigger));

    /// <summary>The trigger, its shape or its layer has changed.</summary>
    public static void OnMoved(Collider trigger) => CollectionsMarshal.AsSpan(_active)[FindPlace(trigger)].mustSearch = true;

    /// <summary>The index of an active trigger, or where to insert a new one.</summary>
    private static int FindPlace(Collider trigger)
    {
        int first = 0,
            end = _active.Count;
        while (first < end)
        {
            int middle = (first + end) / 2;
            if (_active[middle].creation < trigger.creation)
                first = middle + 1;
            else
                end = middle;
        }
        return first;
    }

    /// <summary>Raises first all exits, then all enters.</summary>
    public static void Run()
    {
        (_before, _now) = (_now, _before);
        _now.Clear();
        ColliderGrid.PlaceAwaiting(); // notices all changes
        int next = 0;
        foreach (ref var watch in CollectionsMarshal.AsSpan(_active))
            if (watch.mustSearch || ColliderGrid.HaveChanged(watch.cells, Physics.meets[watch.layer]))
                FindContacts(ref watch);
            else
                KeepContacts(watch, ref next);
        ColliderGrid.ForgetChanges();
        TellExits();
        TellEnters();
    }

    private static void FindContacts(ref Watch watch)
    {
        var trigger = watch.trigger;
        var (min, max) = trigger.bounds;
        watch.mustSearch = false;
        watch.layer = trigger.sceneObject.layer;
        watch.cells = ColliderGrid.GetCells(min, max);
        int mask = Physics.meets[watch.layer];
        if (mask == 0)
            return;
        int first = _now.Count;
        var near = new ColliderGrid.Search(min, max, mask);
        while (near.Next())
        {
            var other = near.current;
            if (ReferenceEquals(other, trigger) || !(trigger.shape.GetDistance(other.shape) <= 0))
                continue;
            int place = _now.Count;
            while (place > first && other.creation < _now[place - 1].other.creation)
                place--;
            _now.Insert(place, new(trigger, other, trigger.activation + other.activation));
        }
    }

    /// <summary>Continues where the last call ended, because both lists have the same order.</summary>
    private static void KeepContacts(in Watch watch, ref int next)
    {
        while (next < _before.Count && _before[next].trigger.creation < watch.creation)
            next++;
        while (next < _before.Count && ReferenceEquals(_before[next].trigger, watch.trigger))
            _now.Add(_before[next++]);
    }

    private static void TellExits()
    {
        int next = 0;
        foreach (var contact in _before)
            if (contact.isTold && Find(contact, _now, ref next) < 0)
                Tell(contact, hasBegun: false);
    }

    private static void TellEnters()
    {
        int next = 0;
        for (int i = 0; i < _now.Count; i++)
        {
            var contact = _now[i];
            int known = Find(contact, _before, ref next);
            bool isTold = known >= 0 ? _before[known].isTold : !contact.isOver && !AreOneBody(contact.trigger, contact.other);
            _now[i] = contact with { isTold = isTold };
            if (known < 0 && isTold)
                Tell(contact, hasBegun: true);
        }
    }

    /// <summary>Continues where the last call ended, because both lists have the same order.</summary>
    private static int Find(in Contact contact, List<Contact> contacts, ref int next)
    {
        while (next < contacts.Count && IsBefore(contacts[next], contact))
            next++;
        return next < contacts.Count && contacts[next] with { isTold = contact.isTold } == contact ? next : -1;
    }

    private static bool IsBefore(in Contact one, in Contact other) =>
        one.trigger.creation < other.trigger.creation
        || (ReferenceEquals(one.trigger, other.trigger) && one.other.creation < other.other.creation);

    public static bool AreOneBody(Collider trigger, Collider other) =>
        trigger.GetComponentInParent<Body>() is { } body && ReferenceEquals(body, other.GetComponentInParent<Body>());

    private static void Tell(in Contact contact, bool hasBegun)
    {
        var components = contact.trigger.sceneObject.componentList;
        for (int i = 0; i < components.Count; i++) // a listener may add some
        {
            var component = components[i];
            if (component.destroyed || (component.type.callbacks & Callbacks.Collider) == 0)
                continue;
            try
            {
                if (hasBegun)
                    component.OnColliderEnter(contact.other);
                else
                    component.OnColliderExit(contact.other);
            }
            catch (Exception exception)
            {
                component.Report(exception);
            }
        }
    }
}
