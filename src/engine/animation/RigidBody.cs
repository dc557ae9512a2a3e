using System.Numerics;

namespace Engine;

/// <summary>A piece that flies, falls and tumbles once it is let go. It meets nothing on its way: the pieces of a burst are gone before they land.</summary>
public class RigidBody : Component
{
    public float mass = 1;

    /// <summary>Held where its transform stands, until it is let go.</summary>
    public bool isKinematic = true;

    /// <summary>Units a second each second; the board lies at positive z.</summary>
    public Vector3 gravity = new(0, 0, 9.81f);

    public Vector3 velocity { get; private set; }

    /// <summary>Radians a second round each axis of the world.</summary>
    public Vector3 spin { get; private set; }

    /// <summary>A push at the middle of its mass.</summary>
    public void AddImpulse(Vector3 impulse) => velocity += impulse / mass;

    public void AddAngularImpulse(Vector3 impulse) => spin += impulse / mass;

    /// <summary>Held again, without the way it had.</summary>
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
