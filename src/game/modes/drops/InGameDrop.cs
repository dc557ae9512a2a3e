using System.Numerics;

namespace Game;

/// <summary>
/// Shows the player that he has won a chest or a capsule: it is thrown out, hovers, and spirals into his tank. Only he sees it, and
/// it changes nothing.
/// </summary>
public sealed class InGameDrop : BouncingDropEffect
{
    public float gravity = 30;
    public float bouncePercentage = 0.75f;

    /// <summary>Seconds in the air.</summary>
    public float animationTime = 1.5f;
    public float dropDistance = 5;

    /// <summary>Seconds after the throw from which on a touch collects it.</summary>
    public float pickupDelay = 0.5f;

    /// <summary>Seconds at rest until it collects itself.</summary>
    public float collectionDelay = 1;

    /// <summary>In degrees a second.</summary>
    public float rotationRate = 360;

    /// <summary>Seconds from low to high and back.</summary>
    public float hoverRate = 1;
    public float hoverHeight = 1;
    public SerializedTweenEasing hoverEasing;

    /// <summary>The spiral begins no farther from the tank.</summary>
    public float maxCollectionDistance = 30;

    /// <summary>Seconds of the spiral, from near and from far.</summary>
    public FloatRange collectionDuration = new(0.5f, 1.5f);

    /// <summary>Degrees by which the spiral turns in each second.</summary>
    public float collectionRotationSpeed = 270;

    /// <summary>Height above the tank at the end of the spiral.</summary>
    public float collectionHeight = 2;

    /// <summary>Seconds above the tank.</summary>
    public float hoverDuration = 2;
    public SerializedTweenEasing collectionEasing;
    public SerializedTweenEasing vacuumEasing;
    public AudioSource? dropSound;
    public AudioSource? bounceSound;

    protected override int bounceMask => _bounceMask;

    private const int floorBounces = 2;
    private const float spiralSpin = 3;
    private const float shrinkDuration = 0.2f;

    private static readonly int _bounceMask = Layers.Mask(Layers.dropFence, Layers.wall, Layers.block, Layers.gate);

    private CircleCollider? _collider;
    private Transform? _tankTransform;
    private Action? _collectionCallback;

    private PlayerTank? _tank;
    private TankPlayer.TankPlayerReference _player;

    /// <summary>Another player may have got the tank from the pool.</summary>
    private bool tankIsGone =>
        _tankTransform == null || !_tankTransform.sceneObject.activeInHierarchy || (_tank != null && _tank.player != _player);

    /// <param name="onCollected">Called once, also when the tank goes before.</param>
    public void Drop(Transform tankTransform, Action? onCollected)
    {
        _tankTransform = tankTransform;
        _tank = tankTransform.GetComponent<PlayerTank>();
        _player = _tank?.player ?? default;
        _collectionCallback = onCollected;
        SetCollectable(false);
        transform.localScale = Vector3.One;
        dropSound.OrNull()?.Play();
        var direction = Vector2.UnitY.OffsetDirection(Random.Range(0f, 360f));
        Drop(direction, dropDistance, animationTime, floorBounces, gravity, bouncePercentage);
        StartRoutine(FlyAndWait());
    }

    public void Collect()
    {
        SetCollectable(false);
        StopRoutines();
        StartRoutine(FlyIntoTank());
    }

    public override void UpdateDropAnimation(float time)
    {
        if (time > pickupDelay)
            SetCollectable(true);
        base.UpdateDropAnimation(time);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<CircleCollider>();
    }

    protected override void OnColliderEnter(Collider other)
    {
        if (other.GetComponent<TankDamageReceiverCollision>() is not { } hitbox)
            return;
        if (hitbox.damageReceiver is not { } tank)
            Log.Error("No Damage Receiver On Collision: " + other.sceneObject.name);
        else if (tank.transform == _tankTransform)
            Collect();
    }

    protected override void OnBounceOnWall() => bounceSound.OrNull()?.Play();

    protected override void OnBounceOnFloor() => bounceSound.OrNull()?.Play();

    private Steps FlyAndWait()
    {
        for (float time = 0; time < animationTime && !tankIsGone; time += Time.deltaTime)
        {
            UpdateDropAnimation(time);
            Spin(1);
            yield return Wait.Frame;
        }
        SnapToEndPosition();
        Vector3 rest = transform.position;
        for (float time = 0; time < collectionDelay && !tankIsGone; time += Time.deltaTime)
        {
            transform.position = rest;
            Spin(1);
            Hover(time);
            yield return Wait.Frame;
        }
        Collect();
    }

    /// <summary>Each loop also ends when the tank is gone.</summary>
    private Steps FlyIntoTank()
    {
        Vector2 offset = tankIsGone ? default : (transform.position - _tankTransform!.position).AsVector2();
        float distance = Math.Min(offset.Length(), maxCollectionDistance);
        Vector2 direction = distance > 0 ? Vector2.Normalize(offset) : Vector2.UnitY;
        float duration = collectionDuration.Lerp(new FloatRange(_collider?.radius ?? 0, maxCollectionDistance).InverseLerp(distance));
        for (float time = 0; time < duration && !tankIsGone; time += Time.deltaTime)
        {
            float progress = collectionEasing.function(time, duration);
            Vector2 arm = direction.OffsetDirection(collectionRotationSpeed * duration * progress);
            transform.position = new(
                _tankTransform!.position.AsVector2() + arm * ((1 - progress) * distance),
                -collectionHeight * progress
            );
            Spin(spiralSpin);
            yield return Wait.Frame;
        }
        for (float time = 0; time < hoverDuration && !tankIsGone; time += Time.deltaTime)
        {
            PlaceOverTank(collectionHeight);
            Spin(1);
            Hover(time);
            yield return Wait.Frame;
        }
        Vector3 scale = transform.localScale;
        for (float time = 0; time < shrinkDuration && !tankIsGone; time += Time.deltaTime)
        {
            float progress = vacuumEasing.function(time, shrinkDuration);
            transform.localScale = scale * (1 - progress);
            PlaceOverTank(collectionHeight * (1 - progress));
            yield return Wait.Frame;
        }
        Action? callback = _collectionCallback;
        _collectionCallback = null;
        callback?.Invoke();
        recycler.DeactivateObject(this);
    }

    private void PlaceOverTank(float height) => transform.position = _tankTransform!.position - Vector3.UnitZ * height;

    private void Spin(float factor) => transform.localRotation *= Euler.AboutZ(rotationRate * factor * Time.deltaTime);

    /// <summary>Lifts it from where it was placed in this frame.</summary>
    private void Hover(float time)
    {
        float cycle = time / hoverRate;
        cycle -= MathF.Floor(cycle);
        float height = hoverEasing.function(2 * Math.Min(cycle, 1 - cycle), 1) * hoverHeight;
        transform.position -= Vector3.UnitZ * height;
    }

    private void SetCollectable(bool collectable)
    {
        if (_collider != null)
            _collider.enabled = collectable;
    }
}
