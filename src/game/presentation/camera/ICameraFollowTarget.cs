using System.Numerics;

namespace Game;

/// <summary>What a camera can follow.</summary>
public interface ICameraFollowTarget
{
    Vector3 cameraFollowPosition { get; }

    /// <summary>In units a second.</summary>
    Vector3 cameraFollowVelocity { get; }

    /// <summary>What must fit on the screen.</summary>
    float cameraFollowRadius { get; }
}
