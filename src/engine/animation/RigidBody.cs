using System.Numerics;

namespace Engine;

/// <summary>A body that moves by velocity, spin and gravity, for debris. It has no collisions.</summary>
public class RigidBody : Component
{
    public float mass = 1;

    /// <summary>Does not move while this is set.</summary>
    public bool isKinematic = true;

    /// <summary>In units/s². Positive z is down.</summary>
    public Vector3 gravity = new(0, 0, 9.81f);

    public Vector3 velocity { get; private set; }

    /// <summary>Angular velocity in radians a second about the world's axes.</summary>
    public Vector3 spin { get; private set; }

    /// <summary>Adds an impulse at the centre of mass.</summary>
    public void AddImpulse(Vector3 impulse) => velocity += impulse / mass;

    public void AddAngularImpulse(Vector3 impulse) => spin += impulse / mass;

    /// <summary>Stops all motion.</summary>
    public void Halt()
    {
        isKinematic = true;
        velocity = spin = default;
    }

    protected internal override void OnPhysicsStep()
    {
        if (isKinematic)
            return;
        velocity += gravity * Time.deltaTime;
        transform.position += velocity * Time.deltaTime;
        float speed = spin.Length();
        if (speed > 0)
            transform.rotation = Quaternion.CreateFromAxisAngle(spin / speed, speed * Time.deltaTime) * transform.rotation;
    }
}
