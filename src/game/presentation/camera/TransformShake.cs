/*
 * Shake adds a pooled entry, and the first entry starts the motion. In later frames OnUpdate calls
 * Glide, which drops ended entries, picks a new target when the interval has run out, and applies
 * a pose between the previous target and the new one. All entries share this one motion, so a
 * shake that joins later only affects targets picked after it. Poses are built on the local pose
 * read in OnCreate, which is restored when the last shake ends or the component is disabled.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// Shakes an object around its original pose. At intervals, it moves to a new random offset within the limits of all active shakes.
/// </summary>
public sealed class TransformShake : Component
{
    /// <summary>Seconds between two offsets.</summary>
    public float shakeInterval = 0.05f;
    public float translationScale = 1;
    public float rotationScale = 1;

    private readonly ObjectRecycler<ActiveTransformShake> _activeTransformShakeRecycler = new();
    private Vector3 _defaultLocalPosition;
    private Vector3 _defaultLocalEulerAngles;
    private Pose _last;
    private Pose _target;
    private float _untilNextPlace;
    private int _firstFrame;

    private Pose restingPose => new(_defaultLocalPosition, _defaultLocalEulerAngles);

    protected override void OnCreate()
    {
        _defaultLocalPosition = transform.localPosition;
        _defaultLocalEulerAngles = Euler.FromRotation(transform.localRotation);
    }

    protected override void OnUpdate()
    {
        // The frame in which the motion began is skipped: Shake has already applied its pose, and
        // that frame's delta covers time before the shake.
        if (_activeTransformShakeRecycler.activeObjects > 0 && Time.frame != _firstFrame)
            Glide(Time.deltaTime);
    }

    protected override void OnDisable()
    {
        _activeTransformShakeRecycler.DeactivateAll();
        Apply(restingPose);
    }

    public void Shake(TransformShakeSettings settings)
    {
        var shake = _activeTransformShakeRecycler.ActivateObject();
        shake.settings = settings;
        shake.startTime = Time.time;
        // A running motion takes the new settings into account at its next target; starting over
        // would make the object jump to its resting pose.
        if (_activeTransformShakeRecycler.activeObjects > 1)
            return;
        _target = restingPose;
        _untilNextPlace = 0;
        _firstFrame = Time.frame;
        // The countdown is zero, so this chooses the first target at once but still applies the
        // resting pose, and the shake begins without a jump.
        Glide(seconds: 0);
    }

    private void Glide(float seconds)
    {
        float remaining = RemoveEnded();
        if (remaining < 0)
        {
            Apply(restingPose);
            return;
        }
        _untilNextPlace -= seconds;
        if (_untilNextPlace <= 0)
        {
            _untilNextPlace = shakeInterval;
            _last = _target;
            // The last stretch leads back to rest, so the end is not a jump either.
            _target = remaining <= shakeInterval ? restingPose : PickPlace();
        }
        // The countdown is the weight of the previous target: with an interval of 0.05 and 0.02
        // left, the pose is 40% previous and 60% new.
        Apply(Pose.Lerp(_target, _last, Math.Clamp(_untilNextPlace / shakeInterval, 0, 1)));
    }

    /// <returns>The remaining duration of the longest active shake, or a negative value if there is none.</returns>
    private float RemoveEnded()
    {
        float remaining = -1;
        for (var node = _activeTransformShakeRecycler.firstActiveNode; node != null; )
        {
            var shake = node.Value;
            // Read before the entry is handed back, so the walk does not depend on the links of a
            // released node.
            node = node.Next;
            float left = (float)(shake.startTime + shake.settings.duration - Time.time);
            if (left < 0)
                _activeTransformShakeRecycler.DeactivateObject(shake);
            else
                remaining = MathF.Max(remaining, left);
        }
        return remaining;
    }

    private Pose PickPlace()
    {
        Combination translation = new(),
            rotation = new();
        for (var node = _activeTransformShakeRecycler.firstActiveNode; node != null; node = node.Next)
        {
            var settings = node.Value.settings;
            translation.Add(settings.translation, settings.translationCombineMode);
            rotation.Add(settings.rotation, settings.rotationCombineMode);
        }
        // One draw serves all three axes of a range, so an offset lies on the line from its
        // minimum to its maximum; translation and rotation draw separately.
        return new(
            _defaultLocalPosition + translation.range.Lerp(Random.Value()) * translationScale,
            _defaultLocalEulerAngles + rotation.range.Lerp(Random.Value()) * rotationScale
        );
    }

    private void Apply(Pose pose)
    {
        transform.localPosition = pose.position;
        transform.localRotation = Euler.ToRotation(pose.euler);
    }

    private readonly record struct Pose(Vector3 position, Vector3 euler)
    {
        public static Pose Lerp(Pose from, Pose to, float t) =>
            new(Vector3.Lerp(from.position, to.position, t), Vector3.Lerp(from.euler, to.euler, t));
    }

    /// <summary>Combined limits: the largest of the maximum shakes plus all additive ones.</summary>
    private struct Combination
    {
        public readonly Vector3Range range => new(_widest.min + _sum.min, _widest.max + _sum.max);

        private Vector3Range _widest;
        private Vector3Range _sum;
        private bool _hasWidest;

        public void Add(Vector3Range added, TransformShakeCombineMode mode)
        {
            if (mode == TransformShakeCombineMode.Add)
                _sum = new(_sum.min + added.min, _sum.max + added.max);
            else
            {
                // The first range is taken as it is. Merging it with the zero default would turn 1
                // to 2 into 0 to 2.
                _widest = _hasWidest ? new(Vector3.Min(_widest.min, added.min), Vector3.Max(_widest.max, added.max)) : added;
                _hasWidest = true;
            }
        }
    }

    private sealed class ActiveTransformShake : RecycleableObject<ActiveTransformShake>
    {
        public TransformShakeSettings settings;
        public double startTime;
    }
}
