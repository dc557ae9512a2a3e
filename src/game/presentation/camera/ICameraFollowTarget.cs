using System.Numerics;

namespace Game;

/// <summary>Something that the camera can follow.</summary>
public interface ICameraFollowTarget
{
    Vector3 cameraFollowPosition { get; }

    /// <summary>In units per second.</summary>
    Vector3 cameraFollowVelocity { get; }

    /// <summary>Radius that must be visible on the screen.</summary>
    float cameraFollowRadius { get; }
}
