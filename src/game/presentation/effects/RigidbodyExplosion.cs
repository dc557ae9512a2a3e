/*
 * Throws a set of bodies and puts them back for reuse. OnCreate records each body's local pose and
 * hides the object. Explode shows it, gives each body its own random impulses and lifetime, and
 * starts Shrink, which scales the bodies down frame by frame and finally calls Stop. Stop hides
 * the object and returns the bodies to their recorded poses.
 */
using System.Numerics;

namespace Game;

/// <summary>Blows the rigid bodies below it apart. They shrink, and then it hides until the next explosion.</summary>
public sealed class RigidbodyExplosion : Component
{
    /// <summary>
    /// Records the pose at construction, so it must be created before the body is first thrown.
    /// </summary>
    private sealed class RigidbodyReference(RigidBody rigidbody)
    {
        public readonly RigidBody rigidbody = rigidbody;
        public readonly Vector3 localScale = rigidbody.transform.localScale;

        /// <summary>Seconds until it has shrunk to nothing.</summary>
        public float duration;

        private readonly Vector3 _localPosition = rigidbody.transform.localPosition;
        private readonly Quaternion _localRotation = rigidbody.transform.localRotation;

        public void Reset()
        {
            rigidbody.Halt();
            rigidbody.transform.localPosition = _localPosition;
            rigidbody.transform.localRotation = _localRotation;
            rigidbody.transform.localScale = localScale;
        }
    }

    // Each body draws its own values between these.
    public float minForce;
    public float maxForce;
    public float minTorque;
    public float maxTorque;
    public float minUpwardsForce;
    public float maxUpwardsForce;
    public float minDuration;
    public float maxDuration;

    private RigidbodyReference[] _rigidbodyReferences = [];

    public void Explode()
    {
        sceneObject.SetActive(true);
        foreach (var reference in _rigidbodyReferences)
        {
            float force = Random.Range(minForce, maxForce);
            float torque = Random.Range(minTorque, maxTorque);
            float upwardsForce = Random.Range(minUpwardsForce, maxUpwardsForce);
            reference.duration = Random.Range(minDuration, maxDuration);
            Vector3 direction = Maths.Normalize(Random.UnitSphere());
            direction.Z = -MathF.Abs(direction.Z); // towards the viewer
            // A kinematic body would not respond to the impulses below.
            reference.rigidbody.isKinematic = false;
            reference.rigidbody.AddImpulse(direction * force - Vector3.UnitZ * upwardsForce);
            reference.rigidbody.AddAngularImpulse(Maths.Normalize(Random.UnitSphere()) * torque);
        }
        StartRoutine(Shrink());
    }

    public void Stop()
    {
        sceneObject.SetActive(false);
        foreach (var reference in _rigidbodyReferences)
            reference.Reset();
    }

    protected override void OnCreate()
    {
        var bodies = new List<RigidBody>();
        GetComponentsBelow(bodies);
        // Must come before Stop, which resets the bodies through these references.
        _rigidbodyReferences = [.. bodies.Select(static body => new RigidbodyReference(body))];
        Stop();
    }

    private Steps Shrink()
    {
        // Runs for the upper limit of the drawn durations, so each body has shrunk to nothing
        // before Stop hides them.
        for (float time = 0; time < maxDuration; )
        {
            yield return Wait.Frame;
            time += Time.deltaTime;
            // Starts from the recorded scale, not the current one, or the reductions would
            // multiply from frame to frame. With a duration of 2, a body has 75% of its size after
            // 0.5 seconds.
            foreach (var reference in _rigidbodyReferences)
                reference.rigidbody.transform.localScale = reference.localScale * (1 - GetProgress(time, reference.duration));
        }
        Stop();
    }

    /// <summary>
    /// Stays at 1 once the duration is over, which keeps the scale from turning negative and avoids
    /// a division by a duration of zero.
    /// </summary>
    private static float GetProgress(float time, float duration) => time < duration ? time / duration : 1;
}
