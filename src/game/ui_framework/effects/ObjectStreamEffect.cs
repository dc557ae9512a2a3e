using System.Numerics;
using Glidework;
using UIDesigner;

namespace Game.UI;

/// <summary>
/// Lets a copy of a small object fly from one place to another whenever an event is sent, and sends another event when it
/// arrives: coins to a purse.
/// </summary>
public sealed class ObjectStreamEffect : Component
{
    [Authored]
    private Transform _origin = null!;

    [Authored]
    private Transform _destination = null!;

    [Authored]
    private EventReference _itemCreationEvent = new();

    [Authored]
    private EventReference _itemArrivedEvent = new();

    /// <summary>Copied beside this object, so that the copies lie on the same canvas.</summary>
    public Transform itemTemplate = null!;

    [Authored]
    private Easing _easing;

    [Authored]
    private float _duration;

    [Authored]
    private Vector3 _startRotation;

    [Authored]
    private Vector3 _endRotation;

    [Authored]
    private float _startScale = 1;

    [Authored]
    private float _endScale = 1;

    private readonly ObjectRecycler<ObjectStreamObject> _streamObjectRecycler = new();

    public void CreateItem()
    {
        var item = _streamObjectRecycler.ActivateObject();
        if (item.transform == null)
        {
            item.transform = SceneObject.Copy(itemTemplate, transform.parent);
            item.arrivedEvent = _itemArrivedEvent;
        }
        item.transform.position = _origin.position;
        item.Stream(_destination, _startRotation, _endRotation, _startScale, _endScale, _easing, _duration);
    }

    protected override void OnCreate() => _itemCreationEvent.AddListener(CreateItem);

    protected override void OnRemove()
    {
        _itemCreationEvent.RemoveListener(CreateItem);
        _streamObjectRecycler.PerformActionOnActiveElements(static item => item.Destroy());
        _streamObjectRecycler.PerformActionOnInactiveElements(static item => item.Destroy());
    }

    /// <summary>One flying copy. It is reused when it has arrived.</summary>
    public sealed class ObjectStreamObject : RecycleableObject<ObjectStreamObject>
    {
        public Transform? transform;
        public EventReference arrivedEvent = new();

        private readonly TransformPositionTween _positionTween = new();
        private readonly TransformRotationTween _rotationTween = new();
        private readonly TransformScaleTween _scaleTween = new();
        private readonly Action _onArrived;

        public ObjectStreamObject() => _onArrived = OnArrived;

        /// <summary>Flies to where the destination is now. Rotations are in degrees.</summary>
        public void Stream(
            Transform destination,
            Vector3 startRotation,
            Vector3 endRotation,
            float startScale,
            float endScale,
            Easing easing,
            float duration
        )
        {
            transform!.sceneObject.SetActive(true);
            transform.euler = startRotation;
            transform.localScale = new(startScale);
            _positionTween.Start(transform, new(destination.position, local: false, easing, duration), _onArrived);
            _rotationTween.Start(transform, new(endRotation, local: false, easing, duration), null);
            _scaleTween.Start(transform, new(new Vector3(endScale), easing, duration), null);
        }

        internal void Destroy()
        {
            _positionTween.Stop(); // it would report its arrival
            if (transform != null)
                SceneObject.Destroy(transform.sceneObject);
        }

        private void OnArrived()
        {
            transform!.sceneObject.SetActive(false);
            recycler.DeactivateObject(this);
            arrivedEvent.Send();
        }
    }
}
