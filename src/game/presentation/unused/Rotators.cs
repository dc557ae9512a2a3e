using System.Numerics;

namespace Game;

/// <summary>Adds to the object's angles in the world. The game does not use it.</summary>
public sealed class Rotator : Component
{
    /// <summary>In degrees a second.</summary>
    public Vector3 rotationSpeed;

    protected override void OnUpdate() => transform.euler += rotationSpeed * Time.deltaTime;
}

/// <summary>Turns the object about its own axes. The game does not use it.</summary>
public sealed class RotateOverTime : Component
{
    /// <summary>In degrees a second.</summary>
    public Vector3 rotationRate;

    protected override void OnUpdate() => transform.localRotation *= Euler.ToRotation(rotationRate * Time.deltaTime);
}
