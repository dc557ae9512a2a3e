using System.Numerics;

namespace Game;

/// <summary>Plays a clip by the way that its part of an avatar makes, not by time: legs walk, and the key in the back turns.</summary>
public sealed class TankMovementAnimation : TankMovementVisual
{
    public Animation animation = null!;

    /// <summary>Units for the whole clip.</summary>
    public float distance = 1;

    private Vector3 _previousPosition;

    private protected override void Follow()
    {
        float way = Vector3.Distance(transform.position, _previousPosition);
        _previousPosition = transform.position;
        if (way == 0)
            return;
        var state = animation.state!;
        state.normalizedTime = (state.normalizedTime + way / distance) % 1;
        animation.Sample();
    }
}
